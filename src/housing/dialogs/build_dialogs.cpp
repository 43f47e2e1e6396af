/*
 * Lets the player build furniture from a list and see what it brought. BuildFrom opens one of the
 * two list dialogs, waits for a chosen piece, hands it to Build and repeats until the list is
 * closed. Build asks for a quantity in the confirm dialog, sends the request, plays the animation
 * and shows state copied before the request next to state read after it. Lists and house values
 * come from the model's UserData, so an open list has to be refreshed after a successful build.
 */
#include "common/color_type.h"
#include "common/constants.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/owned.h"
#include "datastore/user_data_store.h"
#include "dialog/dialog.h"
#include "engine/base/color.h"
#include "engine/motion/animator.h"
#include "housing/dialogs/dialogs.h"
#include "housing/dialogs/widgets.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "media/sound_manager.h"
#include "ui/facts.h"
#include "ui/gauge_bar.h"
#include "ui/overlay_text.h"
#include "ui/reward.h"

namespace Velnor::Vuvo2 {

using MasterData::InteriorT;

// Name and background color of each stat bonus, in the order of InteriorEffectCategory, from HP on.
struct EffectLook {
  const char* key;
  Color ground;
};
static const EffectLook effects[] = {{"VUVO_EFFECT_HP", *ReadColor("#2DC855")},
                                     {"VUVO_EFFECT_ATTACK", *ReadColor("#C42D26")},
                                     {"VUVO_EFFECT_DEFENSE", *ReadColor("#9C612D")}};
// Category 2 gives place 1, the attack entry. Category 0 gives -1 and so an empty name, which the
// confirm and result dialogs take as the sign to hide their effect row.
static std::string EffectName(const InteriorT& row) {
  const int place = row.InteriorEffectCategory - 1;
  return place >= 0 && place < static_cast<int>(std::size(effects)) ? Text(effects[place].key) : "";  // themes have no effect
}

// ---------------------------------------------------------------- build list

// Base class of the build and effect dialogs: a card for each kind of furniture.
class BuildListView : public ClosableDialogViewBase<Ref<VuvoModel>> {
 public:
  Ref<HouseCardList> cards;
  LAYOUT_FIELDS(ClosableDialogViewBase, cards)
  Stream<std::optional<BuildData>> OnChoose() const { return Merge(choose, OnClickClose().As(std::optional<BuildData>())); }

  virtual void RefreshView() {  // call it after something has been built
    // The assignment leaves the pointers in `shown` stale. They are refilled by the `cards->list`
    // function from SetParameters, so the redraw has to follow before another tap is handled.
    list = model->UserData.CreateBuildDatas();
    cards->Redraw();
  }
  void OnStart() override {
    ClosableDialogViewBase::OnStart();
    cards->OnClick.Subscribe([this](int place) {
      // `place` counts the cards of the current tab, so it indexes `shown`, not `list`. The
      // reference leads into `list` and stays valid even when the redraw below refills `shown`.
      BuildData& data = *shown[place];
      // Without a first material the piece can't be built. Such pieces reach this point only from
      // the effect dialog, as the build dialog filters them out.
      if (!data.Interior->ItemId1) return OverLayText::Show(Text("VUVO_CANT_BUILD"));
      data.IsNew = false;
      cards->Redraw();
      choose.Send(data);
    }).AddTo(*this);
  }

 protected:
  // Decides whether a piece belongs on a tab. Describe is called only for pieces accepted here, so
  // it may rely on what this test guarantees.
  virtual bool IsOn(int tab, const BuildData& data) const = 0;
  virtual void Describe(const BuildData& data, HouseCardData& card) const = 0;

  void SetParameters(const Ref<VuvoModel>& parameter) override {
    model = parameter;
    list = model->UserData.CreateBuildDatas();
    if (std::ranges::all_of(list, &BuildData::IsNew))  // first visit: all would be marked as new
      for (auto& one : list) one.IsNew = false;
    cards->list = [this](int tab) {
      // `shown` and `data` are filled in step, so that card number n always belongs to shown[n].
      shown.clear();
      std::vector<HouseCardData> data;
      for (auto& one : list) {
        if (!IsOn(tab, one)) continue;
        shown.push_back(&one);
        data.push_back({.Id = one.Interior->Id, .Image = one.Interior->Image, .Name = one.Interior->Name,
                        .Status = TextManager::Format("COMMON_COUNT", one.Amount)});
        if (one.CanCreateCnt > 0) data.back().Tag = Text("VUVO_BUILD_READY");
        // Comes last, so that a subclass can replace the common fields, as the effect dialog does
        // with the tag.
        Describe(one, data.back());
      }
      return data;
    };
    cards->Open();
  }
  Ref<VuvoModel> model;
  std::vector<BuildData> list;

 private:
  std::vector<BuildData*> shown;
  Subject<std::optional<BuildData>> choose{this};
};

class VuvoBuildDialogView : public BuildListView {
 public:
  LAYOUT_OF(BuildListView, VuvoBuildDialogView);

 protected:
  bool IsOn(int tab, const BuildData& data) const override {
    // Indexed by the tab number, so the order must match the tabs of the card list. Tab 2, for
    // example, shows walls; tab 0 skips the category test.
    static constexpr SubCategory tabs[] = {SubCategory::All,     SubCategory::Floor,    SubCategory::Wall,
                                           SubCategory::Ceiling, SubCategory::Outdoors, SubCategory::Theme};
    return data.Interior->ItemId1 && (tab == 0 || SubCategoryOf(InteriorCategory(data.Interior->Category)) == tabs[tab]);
  }
  void Describe(const BuildData& data, HouseCardData& card) const override { card.Marks.IsNew = data.IsNew; }
};

// The stat bonuses of the player's furniture, one tab for each stat.
class VuvoEffectDialogView : public BuildListView {
 public:
  LAYOUT_OF(BuildListView, VuvoEffectDialogView, tabs);
  void RefreshView() override {
    // The base class renews the cards; the sums in the tabs have to follow because a new piece can
    // raise them.
    BuildListView::RefreshView();
    ShowSums();
  }

 protected:
  void SetParameters(const Ref<VuvoModel>& parameter) override {
    BuildListView::SetParameters(parameter);
    ShowSums();
  }
  // Tab 0 stands for category 1, the first entry of `effects`. Pieces the player doesn't own are
  // left out.
  bool IsOn(int tab, const BuildData& data) const override { return data.Amount > 0 && data.Interior->InteriorEffectCategory == tab + 1; }
  void Describe(const BuildData& data, HouseCardData& card) const override {
    // No range check is needed as long as the tab number is below the size of `effects`: IsOn has
    // let through only category tab + 1.
    const EffectLook& effect = effects[data.Interior->InteriorEffectCategory - 1];
    card.Effect = Text(effect.key) + TextManager::Format("COMMON_PLUS_SET_COMMA", data.Effect.Value);
    card.EffectGround = effect.ground;
    if (!data.Interior->ItemId1) card.Tag = Text("VUVO_BUILD_NEVER"), card.IsTagDark = true;
  }

 private:
  void ShowSums() {
    // `i` indexes `tabs` and `effects` alike, so the layout may have at most as many tabs as
    // `effects` has entries.
    for (std::size_t i = 0; i < tabs.size(); ++i) {
      const int all = model->UserData.CreateEffects(InteriorEffectCategory(static_cast<int>(i) + 1));
      const std::string sum = TextManager::Format("COMMON_PLUS_SET_COMMA", all);
      for (auto& label : tabs[i]->AllInChildren<Label>()) label->text = Text(effects[i].key) + "  " + AddColorTag(sum, ColorType::Increase);
    }
  }
  std::vector<Ref<Object>> tabs;
};

// ---------------------------------------------------------------- quantity

struct RequireMaterial {
  int ItemID = 0, ItemCount = 0;  // for one piece
};
// Collects the used material columns in their order. Item ids 5, 0, 8, 0 give two entries, for 5
// and 8, so callers can fill their slots from the front without gaps.
static std::vector<RequireMaterial> MaterialsOf(const InteriorT& row) {
  std::vector<RequireMaterial> materials{{row.ItemId1, row.ItemCount1}, {row.ItemId2, row.ItemCount2},
                                         {row.ItemId3, row.ItemCount3}, {row.ItemId4, row.ItemCount4}};
  std::erase_if(materials, [](auto& one) { return !one.ItemID; });
  return materials;
}

class BuildMaterial : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, BuildMaterial, icon, itemName, amount);  // the icon includes the rarity
  void Initialize(const RequireMaterial& material) {
    const auto item = MasterDataManager::Get<MasterData::Items>().ListByKey(material.ItemID);
    itemName->text = item->Name;
    icon->Refresh({.Category = AppConst::Category::Item, .ReferenceId = material.ItemID});
    needUnit = material.ItemCount;
    // Counted once for the dialog, so that Amount can run at every change of the quantity without
    // counting again.
    ownerCount = Model::CountOwned(Model::AppConst::Category::Item, material.ItemID);
  }
  void Amount(int count) {
    // With 12 owned, 5 for one piece and a quantity of 3, the need is 15: the test is false and
    // the label reads 12 of 15. The fraction is written after ShowNumber so that it is the text
    // that remains.
    ShowNumber(*amount, ownerCount, ownerCount >= count * needUnit);
    amount->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", ownerCount, count * needUnit);
  }
  const Ref<Image>& Icon() const { return icon->rewardIcon; }

 private:
  Ref<RewardIconView> icon;
  Ref<Label> itemName, amount;
  int needUnit = 0, ownerCount = 0;
};

// Animation in which the materials turn into the furniture.
class VuvoBuildAnimationView : public ViewBase, public IClipEvents {
 public:
  LAYOUT_OF(ViewBase, VuvoBuildAnimationView, materials, thing);
  Task<> Play(std::vector<Ref<Image>> icons, Ref<Image> interior) {
    for (std::size_t i = 0; i < materials.size(); ++i) {
      // Slots without an icon are switched off, so pictures from a longer list don't remain.
      materials[i]->object->SetActive(i < icons.size());
      if (i < icons.size()) materials[i]->sprite = icons[i]->sprite;
    }
    thing->sprite = interior->sprite;
    object->SetActive(true);
    const auto animator = object->Get<Animator>();
    // The state name ends in the number of materials, so the animator needs one state for each
    // number that can occur: two materials play "VuvoBuild2".
    animator->Play("VuvoBuild" + std::to_string(icons.size()));
    // The caller waits here too, which keeps the dialog open until the animation has ended.
    co_await animator->WaitForState();
    object->SetActive(false);
  }
  void OnClipEvent(const std::string& name, int) override {
    PlaySE(name == "focus" ? SEType::SeCondensing : SEType::SeBattleSkillButtonStart);
  }

 private:
  std::vector<Ref<Image>> materials;
  Ref<Image> thing;
};

struct VuvoBuildConfirmDialogParameter {
  BuildData Interior;
  int UserCurrency = 0;
};
class VuvoBuildConfirmDialogView : public VelnorDialogViewBase<VuvoBuildConfirmDialogParameter> {
 public:
  LAYOUT_OF(CustomDialogViewBase, VuvoBuildConfirmDialogView, icon, nameText, sizeText, effectText, expText, materials, amountChanger,
            increaseAmount, increaseEffect, needCurrency, decideButton, cancelButton, success);
  Stream<int> OnAnswer() const {  // quantity; 0: canceled
    return Merge(decideButton->OnDecide().Select([this](Unit) { return *amountChanger->Amount; }),
                 Merge(cancelButton->OnClick(), OnClickModal()).As(0));
  }
  Task<> ShowSuccess();
  void OnStart() override {
    VelnorDialogViewBase::OnStart();
    // The first value is skipped because ShowAmount reads `shown`, which SetParameters fills in.
    // SetParameters calls ShowAmount itself.
    amountChanger->Amount.Skip(1).Subscribe([this] { ShowAmount(); }).AddTo(*this);
  }

 protected:
  void SetParameters(const VuvoBuildConfirmDialogParameter& next) override;

 private:
  void ShowAmount();
  std::string FindRefusal(int amount) const;

  Ref<Image> icon;
  Ref<Label> nameText, sizeText, effectText, expText, needCurrency;
  std::vector<Ref<BuildMaterial>> materials;
  Ref<AmountChanger> amountChanger;
  Ref<BeforeAfterView> increaseAmount, increaseEffect;
  Ref<DecideButton> decideButton;
  Ref<VelnorButton> cancelButton;
  Ref<VuvoBuildAnimationView> success;
  VuvoBuildConfirmDialogParameter shown;
  Subscription imageLoad;
};

void VuvoBuildConfirmDialogView::SetParameters(const VuvoBuildConfirmDialogParameter& next) {
  // Must come first: ShowAmount and FindRefusal work on this copy, not on the parameter.
  shown = next;
  const InteriorT& row = *shown.Interior.Interior;
  imageLoad = IconLoader::LoadInteriorIcon(row.Image, *icon);
  nameText->text = row.Name;
  sizeText->text = TextManager::Format("VUVO_BUILD_SIZE", row.Width, row.Length);
  const std::string effect = EffectName(row);
  effectText->text =
      effect.empty() ? "" : TextManager::Format("VUVO_BUILD_EFFECT", row.InteriorEffectActiveCount, effect, row.InteriorEffectValue);
  increaseEffect->object->SetActive(!effect.empty());
  increaseEffect->SetTitle(effect);

  const auto needed = MaterialsOf(row);
  // Experience for one piece: the value of each material times its count. Three items worth 10 and
  // two worth 25 give 80. ShowAmount doesn't touch this text, so it stays the same for any
  // quantity.
  int exp = 0;
  for (std::size_t i = 0; i < materials.size(); ++i) {
    materials[i]->object->SetActive(i < needed.size());
    if (i >= needed.size()) continue;
    materials[i]->Initialize(needed[i]);
    exp += MasterDataManager::Get<MasterData::Items>().ListByKey(needed[i].ItemID)->Value * needed[i].ItemCount;
  }
  expText->text = TextManager::Format("VUVO_BUILD_EXP_FORMAT", exp);
  // Sets back what ShowSuccess and the animation change.
  success->object->SetActive(false);
  object->Find("tape")->SetActive(true);
  // Begin has to precede ShowAmount, which reads the quantity from the changer.
  amountChanger->Begin(shown.Interior.CanCreateCnt);
  ShowAmount();
}

void VuvoBuildConfirmDialogView::ShowAmount() {
  const int amount = *amountChanger->Amount, owned = shown.Interior.Amount;
  const InteriorT& row = *shown.Interior.Interior;
  // SetParameters left only the needed slots active. The others were never given this piece's
  // material, so they are skipped.
  for (auto& material : materials)
    if (material->object->IsActive()) material->Amount(amount);
  increaseAmount->Show(owned, owned + amount);
  // The effect is calculated for the total after building, not for the new pieces alone, and is
  // shown with the limit for this piece.
  increaseEffect->Show(shown.Interior.Effect.Value, VuvoUserData::CalcParam(row, owned + amount).Value,
                       VuvoUserData::CalcLimit(row).Value);
  ShowNumber(*needCurrency, row.Gold * amount, row.Gold * amount <= shown.UserCurrency);
  decideButton->SetRefusal(FindRefusal(amount));
}

std::string VuvoBuildConfirmDialogView::FindRefusal(int amount) const {
  if (amount + shown.Interior.Amount >= Constants::GetInt("MAX_INTERIOR_COUNT")) return Text("VUVO_BUILD_MAX_AMOUNT");
  if (amount <= shown.Interior.CanCreateCnt) return "";
  // Reached only if the quantity exceeds CanCreateCnt, which stands for both money and materials.
  // Money is tested first. With CanCreateCnt 2, a price of 100 and a quantity of 3, a player with
  // 250 lacks coins; one with 500 must lack materials.
  return Text(amount * shown.Interior.Interior->Gold > shown.UserCurrency ? "VUVO_ERROR_BUILD_NO_COIN" : "VUVO_ERROR_BUILD_NO_ITEM");
}

Task<> VuvoBuildConfirmDialogView::ShowSuccess() {
  object->Find("tape")->SetActive(false);  // it would cover the animation
  // Takes the icons of the active slots only, so their number is the number of materials shown and
  // picks the matching animation.
  std::vector<Ref<Image>> icons;
  for (auto& material : materials)
    if (material->object->IsActive()) icons.push_back(material->Icon());
  co_await success->Play(icons, icon);
}

// ---------------------------------------------------------------- result

struct VuvoBuildCompleteDialogParameter {
  BuildData Before, After;
  UserAgits HouseBefore, HouseAfter;
  int BuildNum = 0;
};
class VuvoBuildCompleteDialogView : public ClosableDialogViewBase<VuvoBuildCompleteDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VuvoBuildCompleteDialogView, icon, level, effect, beforeExpSlider, afterExpSlider, expText);

 protected:
  void SetParameters(const VuvoBuildCompleteDialogParameter& shown) override {
    const InteriorT& row = *shown.After.Interior;
    // The count on the card is what was built just now, not what the player owns.
    icon->Show(0, {.Id = row.Id, .Image = row.Image, .Name = row.Name, .Status = TextManager::Format("COMMON_COUNT", shown.BuildNum)});
    level->Show(shown.HouseBefore.Level, shown.HouseAfter.Level, shown.HouseAfter.MaxLevel);
    const std::string name = EffectName(row);
    effect->object->SetActive(!name.empty());
    effect->SetTitle(name);
    effect->Show(shown.Before.Effect.Value, shown.After.Effect.Value, VuvoUserData::CalcLimit(row).Value);

    const Amount before = ExpOf(shown.HouseBefore), after = ExpOf(shown.HouseAfter);
    const auto fill = [](GaugeBar& bar, const Amount& exp) {
      // A span of 0 means that there is no next level to fill, so the bar is full; this also
      // avoids a division by zero. 50 of 200 fills a quarter.
      bar.amount = exp.Of > 0 ? Clamp01(static_cast<float>(exp.Now) / static_cast<float>(exp.Of)) : 1;
    };
    fill(*beforeExpSlider, before);
    fill(*afterExpSlider, after);
    beforeExpSlider->object->SetActive(shown.HouseBefore.Level == shown.HouseAfter.Level);  // comparable only within the same level
    const bool isLimit = shown.HouseAfter.Level >= shown.HouseAfter.MaxLevel;
    expText->text = isLimit ? Text("SKILL_LEVEL_MAX") : TextManager::Format("COMMON_SET_COMMA_FRACTION", after.Now, after.Of);
  }

 private:
  // Experience within the current level, and the amount needed to complete it.
  static Amount ExpOf(const UserAgits& house) {
    // NextLevelExp is a running total, so the previous level's value is where the current level
    // starts. With 450 experience on level 3, 400 in the row of level 2 and 600 for the house, the
    // result is 50 of 200. If there is no previous row, the level starts at 0. A negative span
    // becomes 0, which the bar shows as full.
    const auto below = MasterDataManager::Get<MasterData::VuvoLevels>().FindFirst(&MasterData::VuvoLevelT::Level, house.Level - 1);
    const int start = below ? below->NextLevelExp : 0;
    return {house.Exp - start, std::max(0, house.NextLevelExp - start)};
  }
  Ref<HouseCard> icon;
  Ref<BeforeAfterView> level, effect;
  Ref<GaugeBar> beforeExpSlider, afterExpSlider;
  Ref<Label> expText;
};

// ---------------------------------------------------------------- dialog flow

// Asks for the quantity, builds, and shows the result. Returns false if nothing was built.
static Task<bool> Build(Ref<VuvoModel> model, BuildData before) {
  // Copied before the request; read later, it would already hold the new level and experience.
  const UserAgits house = model->UserData.Agits();
  const auto dialog = co_await CustomDialog<VuvoBuildConfirmDialogView>::Open({before, *Model::GetDataStore<Model::UserDataStore>().Gold});
  const int count = co_await dialog->OnAnswer().First();
  // A canceled dialog answers 0, which ends the test before any request is sent.
  const bool isBuilt = count > 0 && co_await model->CreateInterior(before.Interior->Id, count);
  // The animation belongs to the confirm dialog, so it has to finish before Close.
  if (isBuilt) co_await dialog->ShowSuccess();
  co_await dialog->Close();
  if (!isBuilt) co_return false;
  const auto list = model->UserData.CreateBuildDatas();
  // Finds the same furniture in the renewed list by its master data entry. CreateBuildDatas must
  // still list it, as the result is dereferenced.
  const auto after = std::ranges::find(list, before.Interior, &BuildData::Interior);
  co_await CustomDialog<VuvoBuildCompleteDialogView>::Show({before, *after, house, model->UserData.Agits(), count});
  co_return true;
}

// Opens the list and lets the player build until the list is closed.
template <class View>
static Task<bool> BuildFrom(Ref<VuvoModel> model) {
  const auto dialog = co_await CustomDialog<View>::Open(model);
  // OnChoose sends an empty value when the list is closed, and that ends the loop.
  while (const auto chosen = co_await dialog->OnChoose().First()) {
    // Canceled or failed builds leave the list as it is; only a completed one changes amounts and
    // materials.
    if (co_await WaitBehind(dialog->object, Build(model, *chosen))) dialog->RefreshView();
  }
  co_await dialog->Close();
  co_return false;
}
Task<bool> ShowVuvoBuildDialog(Ref<VuvoModel> model) { return BuildFrom<VuvoBuildDialogView>(model); }
Task<bool> ShowVuvoEffectDialog(Ref<VuvoModel> model) { return BuildFrom<VuvoEffectDialogView>(model); }

}  // namespace Velnor::Vuvo2
