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
class CharacterDetailDialogView : public VelnorDialogViewBase<CharacterDetailDialogParameters> {
 public:
  LAYOUT_OF(DialogView, CharacterDetailDialogView, closeButton, skillsView, sender, scrollRect);
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const CharacterDetailDialogParameters& parameter) override;

 private:
  Ref<VelnorButton> closeButton;
  Ref<MasterCharacterSkillsView> skillsView;
  Ref<CharacterDataSender> sender;
  Ref<ScrollArea> scrollRect;
};
namespace CharacterDetailDialog { Task<> ShowDialog(MasterCharacterId id); }  // grown as far as it goes

struct StillDetailDialogParameters {
  MasterStillId StillId;
};
class StillDetailDialogView : public VelnorDialogViewBase<StillDetailDialogParameters> {
 public:
  LAYOUT_OF(DialogView, StillDetailDialogView, closeButton, sender);
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const StillDetailDialogParameters& parameter) override;

 private:
  Ref<VelnorButton> closeButton;
  Ref<StillDataSender> sender;
};
namespace StillDetailDialog { Task<> ShowDialog(MasterStillId id); }

}  // namespace Velnor
