#include "character/character_detail_window.h"
#include "character/character_grid.h"
#include "character/growth_scene.h"
#include "common/auto_material_select.h"
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/training.h"
#include "datastore/vip_effect_data_store.h"
#include "dialog/character_dialogs.h"
#include "dialog/list_bar.h"
#include "dialog/questions.h"
#include "item/item_count_dialog.h"
#include "item/item_grid.h"
#include "ui/overlay_text.h"
#include "ui/tabs.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;
using Server::Const::AppConst;

// What can be spent on him: an item or a character, by its id.
struct Material {
  int64_t Id = 0;
  float Value = 0;
  int MaxCount = 1, SelectCount = 0;
};

// One character gains levels by what others and notebooks teach him.
class CharacterReinforceScene : public GrowthSceneBase {
 public:
  Ref<FactButton> lockButton, favoriteButton;
  Ref<CharacterGridScrollView> charaGrid;
  Ref<ItemGridScrollView> itemGrid;
  Ref<TabPresenter> tabs;
  Ref<ListBar> sortFilterView;
  Ref<VelnorButton> removeAllButton, autoSelectButton;
  LAYOUT_OF(GrowthSceneBase, CharacterReinforceScene, lockButton, favoriteButton, charaGrid, itemGrid, tabs, sortFilterView,
            removeAllButton, autoSelectButton);

 protected:
  Task<> OnStartAsync() override {
    characters.isListed = [this](auto& one) { return one.Id != target; };
    characters.rank = [](auto& one) {
      static const std::vector<CharacterRefusal> busy{Favorite, Locked, HasStills, InDeck};
      return RankBy(busy, one);
    };
    characters.refusals = {Favorite, Locked, HasStills, InDeck, Resident,
                           {[this](auto&) { return after.IsMaxLevel(); }, LevelMax.label, LevelMax.message, true}};
    items.isListed = [](auto& item) { return item.Category == AppConst::ItemCategory::ReinforceMaterial && item.ItemCount > 0; };
    items.refusals = {{[this](auto&) { return after.IsMaxLevel(); }, LevelMax.label, LevelMax.message, true}};
    characters.SelectableCount = items.SelectableCount = std::numeric_limits<int>::max();

    sortFilterView->Bind(characters, "CharacterReinforce");
    charaGrid->Bind(characters);
    itemGrid->decorate = [this](const ItemData& item, ItemMarks& marks) { marks.chosenCount = items.CountOf(item.Id); };
    itemGrid->Bind(items);
    charaGrid->OnClick().Subscribe([this](auto& one) { Tap(*one); }).AddTo(*this);
    charaGrid->OnLongPress().Subscribe([](auto& one) { CharacterDetailWindowPresenter::ShowWindow(one->Id).Forget(); }).AddTo(*this);
    itemGrid->OnClick().Subscribe([this](auto& item) { SelectItemCount(item).Forget(); }).AddTo(*this);
    tabs->SelectedIndex.Subscribe([this](int tab) { ShowMaterials(tab == 0); }).AddTo(*this);
    removeAllButton->OnClick().Subscribe([this] {
      if (HasMaterials()) RemoveAll();
      else OverLayText::Show(Text("CHARACTER_REINFORCE_CANT_REMOVE_ERROR"));
    }).AddTo(*this);
    autoSelectButton->OnClick().Subscribe([this] {
      if (*tabs->SelectedIndex == 0) SelectCharacters().Forget();
      else SelectItems();
    }).AddTo(*this);
    lockButton->OnClick().Subscribe([this] { model->RequestToggleLocked({target}).Forget(); }).AddTo(*this);
    favoriteButton->OnClick().Subscribe([this] { model->RequestToggleFavorite({target}).Forget(); }).AddTo(*this);

    GetDataStore<CharacterDataStore>().Characters.Subscribe([this](auto& all) { characters.SetUnits(all); }).AddTo(*this);
    GetDataStore<Model::Item::ItemDataStore>().Items.Subscribe([this](auto& all) { items.SetUnits(all); }).AddTo(*this);
    characters.OnChange().Subscribe([this] { Count(); }).AddTo(*this);
    items.OnChange().Subscribe([this] { Count(); }).AddTo(*this);
    return GrowthSceneBase::OnStartAsync();
  }
  void Begin() override { RemoveAll(); }
  Task<bool> Grow() override {
    const auto& store = GetDataStore<CharacterDataStore>();
    const bool isPrecious = std::ranges::any_of(characters.SelectedList(), [&](auto id) { return NeedsConfirmation(*store.Get(id)); });
    if (isPrecious && !co_await ConsumptionConfirmDialog::ShowCharacterReinforceConsumptionConfirmDialog()) co_return false;
    const int level = Target()->Level;
    if (!co_await model->RequestReinforce(target, characters.SelectedList(), items.SelectedList(), gold)) co_return false;
    RemoveAll();
    co_await overview->PlayCharacterStrengthenAnimation(Target()->Level > level);
    if (!Target()->IsMaxLevel()) co_return false;
    co_await CommonDialog::ShowNoticeDialog(Text("CHARACTER_REINFORCE_RETURN_MESSAGE_TITLE"), Text("CHARACTER_REINFORCE_RETURN_MESSAGE"),
                                            "", Size::Small);
    co_return true;
  }

 private:
  bool HasMaterials() const { return !characters.SelectedList().empty() || !items.SelectedList().empty(); }
  void RemoveAll() {
    characters.Choose({});
    items.Choose({});
  }
  void ShowMaterials(bool areCharacters) {
    charaGrid->object->SetActive(areCharacters);
    sortFilterView->object->SetActive(areCharacters);
    itemGrid->object->SetActive(!areCharacters);
    autoSelectButton->SetText(Text(areCharacters ? "CHARACTER_REINFORCE_BULK_SELECT" : "CHARACTER_REINFORCE_AUTO_SELECT"));
  }

  int Needed(const CharacterData& one) const { return Training::GetNeedExpLevelMax(one.Rarity, one.LimitBreakNum, one.Exp); }

  // What is chosen now would make of him. Who can't be chosen any more follows from that.
  void Count() {
    const auto before = Target();
    if (!before) return;
    float sum = 0;
    for (auto& item : items.DataList())
      sum += Training::ExpOfItem(item->ItemId.Value, before->Attribute) * static_cast<float>(items.CountOf(item->Id));
    for (auto id : characters.SelectedList())
      sum += static_cast<float>(Training::ExpOfCharacter(GetDataStore<CharacterDataStore>().Get(id)->Rarity));
    const int gained = FloorToInt(sum);
    after = *before;
    after.AddExp(gained);
    gold = Training::GetGold(gained, Needed(*before), *GetDataStore<Model::VipEffectDataStore>().CharacterReinforceCostRate);

    overview->SetData(*before);
    overview->SetAfterData(after);
    charaGrid->Redraw();
    itemGrid->Redraw();
    const bool isRich = ShowGold(gold);
    SetRefusal(!HasMaterials() ? "CHARACTER_REINFORCE_SELECT_ERROR" : !isRich ? "CHARACTER_REINFORCE_GOLD_ERROR" : nullptr);
    removeAllButton->SetGrayout(!HasMaterials());
  }

  void Tap(const CharacterData& one) {
    if (const auto* refusal = characters.WhyNot(one)) model->Explain(*refusal, one.Id);
    else characters.ToggleSelect(one);
  }

  // As many as it takes to the last level, with all else that is chosen.
  Task<> SelectItemCount(std::shared_ptr<const ItemData> item) {
    if (const auto* refusal = items.WhyNot(*item)) {
      OverLayText::Show(Text(refusal->message));
      co_return;
    }
    const int before = items.CountOf(item->Id);
    const float missing = static_cast<float>(Needed(after)) / Training::ExpOfItem(item->ItemId.Value, after.Attribute);
    const int limit = std::clamp(before + ToInt(std::ceil(missing)), 0, item->ItemCount);
    const auto change = [this, id = item->Id](int count) {
      items.SetCount(id, count);
      return TextManager::Format("COMMON_LEVEL_VALUE_FRACTION", after.Level, after.MaxLevel());
    };
    const auto dialog = co_await CustomDialog<ItemCountDialogView>::Open({*item, std::max(before, std::min(1, limit)), limit, change});
    if (!co_await Merge(dialog->OnClickDecision().As(true), dialog->OnClickCancel().As(false)).First()) items.SetCount(item->Id, before);
    co_await dialog->Close();
  }

  void SelectItems() {
    items.Choose({});
    std::vector<Material> materials;
    for (auto& item : items.DataList())
      materials.push_back({item->Id.Value, Training::ExpOfItem(item->ItemId.Value, after.Attribute), item->ItemCount});
    AutoMaterialSelect::CalcSelectCount(materials, static_cast<float>(Needed(after)));
    std::vector<UserItemId> chosen;
    for (auto& one : materials) chosen.insert(chosen.end(), one.SelectCount, UserItemId(one.Id));
    items.Choose(chosen);
  }
  Task<> SelectCharacters() {
    const auto most = co_await AskForRarity();
    if (!most) co_return;
    characters.Choose({});
    std::vector<Material> materials;
    for (auto& one : characters.DataList())
      if (one->Rarity <= *most && !characters.WhyNot(*one))
        materials.push_back({one->Id.Value, static_cast<float>(Training::ExpOfCharacter(one->Rarity))});
    AutoMaterialSelect::CalcSelectCount(materials, static_cast<float>(Needed(after)));
    std::vector<UserCharacterId> chosen;
    for (auto& one : materials)
      if (one.SelectCount > 0) chosen.emplace_back(one.Id);
    characters.Choose(chosen);
  }

  CharacterList characters{this, CharacterKind()};
  ItemList items{this, ItemKind()};
  CharacterData after;
  int gold = 0;
};

}  // namespace Velnor
