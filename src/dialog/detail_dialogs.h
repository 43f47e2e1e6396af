#pragma once
#include "common/typed_id.h"
#include "dialog/dialog.h"
#include "engine/ui/scroll_area.h"
#include "framework/infinite_scroll_view.h"
#include "ui/facts.h"
#include "ui/skill_icon_view.h"

// Details of any character or still, whether the player owns it or not.
namespace Velnor {

// The skills of a character, at their maximum level.
class MasterCharacterSkillsView : public ViewBase {
 public:
  std::vector<Ref<SkillIconView>> icons;
  std::vector<Ref<Label>> names, levels, descriptions;
  LAYOUT_OF(ViewBase, MasterCharacterSkillsView, icons, names, levels, descriptions);
  void SetCharacter(MasterCharacterId id);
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
namespace CharacterDetailDialog { Task<> ShowDialog(MasterCharacterId id); }  // at maximum rarity, rank and level

// Effect that a new copy of a still can have, with the range of its initial value.
struct GalleryStillDetailScrollItemData {
  std::string ParameterName;
  int MinEffectValue = 0, MaxEffectValue = 0;
  bool IsRate = false;
};
class GalleryStillDetailScrollItem : public TypedViewBase<GalleryStillDetailScrollItemData> {
 public:
  Ref<Label> nameText, valueText;
  LAYOUT_OF(ViewBase, GalleryStillDetailScrollItem, nameText, valueText);
  void Refresh(const GalleryStillDetailScrollItemData& data) override;
};

// Properties of a still that all copies share, and its possible effects.
class StillParameterView : public ViewBase {
 public:
  Ref<StillDataSender> sender;
  Ref<InfiniteScrollView> parameterScrollView;
  LAYOUT_OF(ViewBase, StillParameterView, sender, parameterScrollView);
  void SetStill(MasterStillId id);
};

struct StillDetailDialogParameters {
  MasterStillId StillId;
};
class StillDetailDialogView : public ClosableDialogViewBase<StillDetailDialogParameters> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, StillDetailDialogView, stillParameterView);

 protected:
  void SetParameters(const StillDetailDialogParameters& parameter) override { stillParameterView->SetStill(parameter.StillId); }

 private:
  Ref<StillParameterView> stillParameterView;
};
namespace StillDetailDialog { Task<> ShowDialog(MasterStillId id); }

}  // namespace Velnor
