#pragma once
#include "common/typed_id.h"
#include "dialog/dialog.h"
#include "engine/ui/scroll_area.h"
#include "ui/facts.h"

// What can be known of a character or a still that nobody needs to own.
namespace Velnor {

// A character's three skills, with their words.
class MasterCharacterSkillsView : public ViewBase {
 public:
  std::vector<Ref<Image>> icons;
  std::vector<Ref<Label>> names, descriptions;
  LAYOUT_OF(ViewBase, MasterCharacterSkillsView, icons, names, descriptions);
  void SetCharacter(MasterCharacterId id);

 private:
  std::vector<Subscription> pictures;
};

struct CharacterDetailDialogParameters {
  MasterCharacterId CharacterId;
};
class CharacterDetailDialogView : public ClosableDialogViewBase<CharacterDetailDialogParameters> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, CharacterDetailDialogView, skillsView, sender, scrollRect);

 protected:
  void SetParameters(const CharacterDetailDialogParameters& parameter) override;

 private:
  Ref<MasterCharacterSkillsView> skillsView;
  Ref<CharacterDataSender> sender;
  Ref<ScrollArea> scrollRect;
};
namespace CharacterDetailDialog { Task<> ShowDialog(MasterCharacterId id); }  // grown as far as it goes

struct StillDetailDialogParameters {
  MasterStillId StillId;
};
class StillDetailDialogView : public ClosableDialogViewBase<StillDetailDialogParameters> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, StillDetailDialogView, sender);

 protected:
  void SetParameters(const StillDetailDialogParameters& parameter) override;

 private:
  Ref<StillDataSender> sender;
};
namespace StillDetailDialog { Task<> ShowDialog(MasterStillId id); }

}  // namespace Velnor
