#include "character/character_detail.h"
#include "character/character_detail_window.h"
#include "character/character_grid.h"
#include "character/character_multi_edit.h"
#include "character/character_network_model.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/velnor_scene_base.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/user_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "dialog/character_dialogs.h"
#include "dialog/common_dialog.h"
#include "dialog/list_bar.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/questions.h"
#include "ui/back_key.h"
#include "ui/counting_label.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;

// The box: everybody whom the player has. Many at once can be locked, made favourites, or said goodbye to.
class CharacterListScene : public VelnorSceneBase {
 public:
  Ref<CharacterNetworkModel> model;
  Ref<CharacterGridScrollView> grid;
  Ref<ListBar> bar;
  Ref<CharacterMultiEditView> edit;
  Ref<VelnorButton> inventoryPlusButton, sellExecuteButton, sellSettingButton, cancelButton;
  Ref<Object> inventoryObj, multiButtons, sellBar;
  Ref<Label> inventoryText, informationMessage, selectedCountText;
  Ref<CountingLabel> sellMoneyText;
  bool isSelling = false;  // it opens with goodbyes
  LAYOUT_OF(VelnorSceneBase, CharacterListScene, model, grid, bar, edit, inventoryPlusButton, sellExecuteButton, sellSettingButton,
            cancelButton, inventoryObj, multiButtons, sellBar, inventoryText, informationMessage, selectedCountText, sellMoneyText,
            isSelling);

 protected:
  Task<> OnStartAsync() override {
    auto& store = GetDataStore<CharacterDataStore>();
    list.rank = [](auto& character) { return character.IsFavorite ? 0 : 1; };
    bar->Bind(list, isSelling ? "CharacterSell" : "CharacterList");
    edit->Bind(list);
    store.Characters.Subscribe([this](auto& all) { list.SetUnits(all); }).AddTo(*this);
    grid->decorate = [this](const CharacterData& character, CharacterMarks& marks) { Mark(character, marks); };
    grid->Bind(list);
    grid->OnClick().Subscribe([this](auto& character) { Tap(character); }).AddTo(*this);
    grid->OnLongPress()
        .Subscribe([](auto& character) { CharacterDetailWindowPresenter::ShowWindow(character->Id).Forget(); })
        .AddTo(*this);
    list.OnChange().Subscribe([this] { ShowChoice(); }).AddTo(*this);

    CombineLatest(store.Characters.WithoutValue(), GetDataStore<Model::UserDataStore>().CharacterCountMax)
        .Subscribe([this, &store] {
          inventoryText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", ToInt(store.Characters->size()),
                                                    *GetDataStore<Model::UserDataStore>().CharacterCountMax);
        })
        .AddTo(*this);
    edit->Mode.Subscribe([this](MultiEdit mode) { ShowMode(mode); }).AddTo(*this);
    cancelButton->OnClick().Subscribe([this] { edit->Set(MultiEdit::None); }).AddTo(*this);
    inventoryPlusButton->OnClick().Subscribe([this] { Expand().Forget(); }).AddTo(*this);
    sellSettingButton->OnClick().Subscribe([this] { ChooseByRarity().Forget(); }).AddTo(*this);
    sellExecuteButton->OnClick().Subscribe([this] { Sell().Forget(); }).AddTo(*this);
    edit->Set(isSelling ? MultiEdit::Sell : MultiEdit::None);
    co_return;
  }
  Task<> CoEntranceDirection(SceneName previous) override {
    if (previous == SceneName::CharacterDetail) grid->ScrollTo(CharacterDetailArguments::seenLast);
    grid->Enter();
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }
  Task<> CoExitDirection(SceneName next) override {
    if (next != SceneName::Title) co_await edit->Finish();  // an error leads there: another call would only fail as well
    edit->Set(MultiEdit::None);
    co_await VelnorSceneBase::CoExitDirection(next);
    GetDataStore<CharacterDataStore>().ClearNewCharacterIds();
  }

 private:
  void Mark(const CharacterData& character, CharacterMarks& marks) {
    edit->Mark(character, marks);
    if (*edit->Mode != MultiEdit::None) return;
    marks.isInDeck = GetDataStore<Model::UserDeckDataStore>().IsInDeck(character.Id);
    marks.isNew = std::ranges::count(*GetDataStore<CharacterDataStore>().NewCharacterIds, character.Id);
  }

  void Tap(const std::shared_ptr<const CharacterData>& character) {
    if (*edit->Mode == MultiEdit::None) return OpenDetail(*character);
    if (const auto* refusal = list.WhyNot(*character)) model->Explain(*refusal, character->Id);
    else list.ToggleSelect(*character);
  }
  void OpenDetail(const CharacterData& character) {
    CharacterDetailArguments arguments{.shown = character.Id};
    for (auto& one : list.DataList()) arguments.ids.push_back(one->Id);
    GameManager::ChangeScene(SceneName::CharacterDetail, std::move(arguments));
  }

  void ShowMode(MultiEdit mode) {
    const bool isEditing = mode != MultiEdit::None, sells = mode == MultiEdit::Sell;
    list.refusals = sells ? std::vector{InDeck, Favorite, HasStills, Locked, Resident} : std::vector<CharacterRefusal>();
    Events::Execute<IHeader>([=](IHeader& header) { header.SetActiveButtonsBackAndHome(!isEditing); });
    backKey = isEditing ? AndroidBackKeyManager::AddAction([this] { edit->Finish().Forget(); }) : Subscription();
    multiButtons->SetActive(!sells);
    sellBar->SetActive(sells);
    inventoryObj->SetActive(!isEditing);
    informationMessage->object->SetActive(isEditing);
    informationMessage->text = mode == MultiEdit::Lock       ? Text("CHARACTER_MULTI_LOCKED_INFORMATION_MESSAGE")
                               : mode == MultiEdit::Favorite ? Text("CHARACTER_MULTI_FAVORITE_INFORMATION_MESSAGE")
                                                             : Text("CHARACTER_MULTI_SELL_INFORMATION_MESSAGE");
  }

  int Gold() const {
    int sum = 0;
    for (auto id : list.SelectedList())
      if (const auto character = GetDataStore<CharacterDataStore>().Get(id))
        sum += CharacterSellsExtensions::GetGoldFromRarity(character->Rarity);
    return sum;
  }
  void ShowChoice() {
    if (*edit->Mode != MultiEdit::Sell) return;
    selectedCountText->text = TextManager::Format("CHARACTER_SELL_SELECT_COUNT_FORMAT", ToInt(list.SelectedList().size()));
    sellMoneyText->Set(Gold());
    sellExecuteButton->SetGrayout(list.SelectedList().empty());
  }

  Task<> Expand() {
    const auto& user = GetDataStore<Model::UserDataStore>();
    if (*user.AddCharacterCount >= Constants::GetInt("CHARACTER_MAX_ADD_COUNT")) {
      OverLayText::Show(Text("INVENTORY_EXPANSION_ERROR_COUNT_MAX"));
      co_return;
    }
    if (co_await ConfirmPurchase(InventoryExpansionDialogParameter{
            Constants::GetInt("CHARACTER_ADD_PRICE"), Constants::GetInt("CHARACTER_ADD_COUNT"), *user.CharacterCountMax}))
      co_await model->Expand();
  }
  Task<> ChooseByRarity() {
    const auto most = co_await AskForRarity();
    if (!most) co_return;
    std::vector<UserCharacterId> ids;
    for (auto& character : list.DataList())
      if (character->Rarity <= *most && !list.WhyNot(*character)) ids.push_back(character->Id);
    list.Choose(ids);
  }
  Task<> Sell() {
    const auto ids = list.SelectedList();
    if (ids.empty()) {
      OverLayText::Show(Text("CHARACTER_SELL_MATERIAL_ERROR"));
      co_return;
    }
    const bool isPrecious =
        std::ranges::any_of(ids, [](auto id) { return NeedsConfirmation(*GetDataStore<CharacterDataStore>().Get(id)); });
    if (isPrecious && !co_await ConsumptionConfirmDialog::ShowCharacterSellConfirmDialog()) co_return;
    const auto cards = grid->CopyCards(ids);
    FadeAway(cards, co_await model->Sell(ids, Gold()) ? 0.2f : 0);
    edit->Set(MultiEdit::None);
  }
  CharacterList list{this, CharacterKind()};
  Subscription backKey;  // ends an edit
};

}  // namespace Velnor
