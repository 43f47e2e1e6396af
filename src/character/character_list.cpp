#include "character/character_detail.h"
#include "character/character_detail_window.h"
#include "character/character_grid.h"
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
  Ref<VelnorButton> lockMultiButton, favoriteMultiButton, sellMultiButton, inventoryPlusButton;
  Ref<VelnorButton> sellExecuteButton, sellSettingButton, cancelButton;
  Ref<Object> inventoryObj, multiButtons, sellBar;
  Ref<Label> inventoryText, informationMessage, selectedCountText;
  Ref<CountingLabel> sellMoneyText;
  LAYOUT_OF(VelnorSceneBase, CharacterListScene, model, grid, bar, lockMultiButton, favoriteMultiButton, sellMultiButton,
            inventoryPlusButton, sellExecuteButton, sellSettingButton, cancelButton, inventoryObj, multiButtons, sellBar,
            inventoryText, informationMessage, selectedCountText, sellMoneyText);

 protected:
  Task<> OnStartAsync() override {
    auto& store = GetDataStore<CharacterDataStore>();
    list.rank = [](auto& character) { return character.IsFavorite ? 0 : 1; };
    bar->Bind(list, "CharacterList");
    store.Characters
        .Subscribe([this](auto& all) {
          if (isSaving) list.Choose({});  // what was chosen is true now
          list.SetUnits(all);
        })
        .AddTo(*this);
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
    lockMultiButton->OnClick().Subscribe([this] { Toggle(Mode::Lock); }).AddTo(*this);
    favoriteMultiButton->OnClick().Subscribe([this] { Toggle(Mode::Favorite); }).AddTo(*this);
    sellMultiButton->OnClick().Subscribe([this] { Toggle(Mode::Sell); }).AddTo(*this);
    cancelButton->OnClick().Subscribe([this] { SetMode(Mode::Browse); }).AddTo(*this);
    inventoryPlusButton->OnClick().Subscribe([this] { Expand().Forget(); }).AddTo(*this);
    sellSettingButton->OnClick().Subscribe([this] { ChooseByRarity().Forget(); }).AddTo(*this);
    sellExecuteButton->OnClick().Subscribe([this] { Sell().Forget(); }).AddTo(*this);
    SetMode(Mode::Browse);
    co_return;
  }
  Task<> CoEntranceDirection(SceneName previous) override {
    if (previous == SceneName::CharacterDetail) grid->ScrollTo(CharacterDetailArguments::seenLast);
    grid->Enter();
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }
  Task<> CoExitDirection(SceneName next) override {
    if (next != SceneName::Title) co_await EndEdit();  // an error leads there: another call would only fail as well
    SetMode(Mode::Browse);
    co_await VelnorSceneBase::CoExitDirection(next);
    GetDataStore<CharacterDataStore>().ClearNewCharacterIds();
  }

 private:
  enum class Mode { Browse, Lock, Favorite, Sell };

  void Mark(const CharacterData& character, CharacterMarks& marks) {
    const bool isChosen = list.IsSelected(character.Id);
    if (mode == Mode::Lock) marks.isLocked ^= isChosen;
    if (mode == Mode::Favorite) marks.isFavorite ^= isChosen;
    if (mode != Mode::Sell) marks.state = SelectableState::NotSelected;
    if (mode != Mode::Browse) return;
    marks.isInDeck = GetDataStore<Model::UserDeckDataStore>().IsInDeck(character.Id);
    marks.isNew = std::ranges::count(*GetDataStore<CharacterDataStore>().NewCharacterIds, character.Id);
  }

  void Tap(const std::shared_ptr<const CharacterData>& character) {
    if (mode == Mode::Browse) return OpenDetail(*character);
    const auto* refusal = list.WhyNot(*character);
    if (!refusal) list.ToggleSelect(*character);
    else if (refusal->label == std::string_view(Locked.label)) AskToUnlock(character->Id).Forget();
    else OverLayText::Show(Text(refusal->message));
  }
  void OpenDetail(const CharacterData& character) {
    CharacterDetailArguments arguments{.shown = character.Id};
    for (auto& one : list.DataList()) arguments.ids.push_back(one->Id);
    GameManager::ChangeScene(SceneName::CharacterDetail, std::move(arguments));
  }

  // Each of the buttons begins its edit, and ends it.
  void Toggle(Mode next) {
    if (mode == next) return EndEdit().Forget();
    if (mode == Mode::Lock) return OverLayText::Show(Text("CHARACTER_SELECT_LIST_MULTI_LOCK_ERROR"));
    if (mode == Mode::Favorite) return OverLayText::Show(Text("CHARACTER_SELECT_LIST_MULTI_FAVORITE_ERROR"));
    SetMode(next);
  }

  void SetMode(Mode next) {
    mode = next;
    list.SelectableCount = std::numeric_limits<int>::max();
    list.refusals =
        mode == Mode::Sell ? std::vector{InDeck, Favorite, HasStills, Locked, Resident} : std::vector<CharacterRefusal>();
    list.Choose({});
    const bool isEditing = mode != Mode::Browse, isSelling = mode == Mode::Sell;
    Events::Execute<IHeader>([=](IHeader& header) { header.SetActiveButtonsBackAndHome(!isEditing); });
    backKey = isEditing ? AndroidBackKeyManager::AddAction([this] { EndEdit().Forget(); }) : Subscription();
    multiButtons->SetActive(!isSelling);
    sellBar->SetActive(isSelling);
    inventoryObj->SetActive(!isEditing);
    informationMessage->object->SetActive(isEditing);
    informationMessage->text = mode == Mode::Lock       ? Text("CHARACTER_MULTI_LOCKED_INFORMATION_MESSAGE")
                               : mode == Mode::Favorite ? Text("CHARACTER_MULTI_FAVORITE_INFORMATION_MESSAGE")
                                                        : Text("CHARACTER_MULTI_SELL_INFORMATION_MESSAGE");
    for (auto& [button, its] :
         {std::pair(lockMultiButton, Mode::Lock), {favoriteMultiButton, Mode::Favorite}, {sellMultiButton, Mode::Sell}}) {
      const bool isOff = isEditing && mode != its;
      button->SetGrayout(isOff);
      button->object->Find("icon")->Get<Image>()->tint = isOff ? Color(0.4f, 0.4f, 0.45f) : Color();
      button->object->Find("lit")->SetActive(mode == its);
    }
  }

  // Saves all at once. Goodbyes are said by their own button alone.
  Task<> EndEdit() {
    const auto ids = list.SelectedList();
    isSaving = true;
    if (mode == Mode::Lock) co_await model->RequestToggleLocked(ids);
    if (mode == Mode::Favorite) co_await model->RequestToggleFavorite(ids);
    isSaving = false;
    SetMode(Mode::Browse);
  }

  int Gold() const {
    int sum = 0;
    for (auto id : list.SelectedList())
      if (const auto character = GetDataStore<CharacterDataStore>().Get(id))
        sum += CharacterSellsExtensions::GetGoldFromRarity(character->Rarity);
    return sum;
  }
  void ShowChoice() {
    if (mode != Mode::Sell) return;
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
    SetMode(Mode::Browse);
  }
  Task<> AskToUnlock(UserCharacterId id) {
    if (co_await UnlockCharacterDialog::ShowDialog()) co_await model->RequestToggleLocked({id});
  }

  CharacterList list{this, CharacterKind()};
  Mode mode = Mode::Browse;
  bool isSaving = false;
  Subscription backKey;  // ends an edit
};

}  // namespace Velnor
