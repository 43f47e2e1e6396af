/*
 * Runs two gallery screens: the list of characters by team with its collection rewards, and the
 * details of one character with all variants. Tapping a person passes the shown list and an index
 * to the detail screen, which uses that list as its pages. There, ShowPerson selects the page and
 * ShowVariant updates everything that depends on the variant. Both screens store their selection
 * through GameManager's arguments, and their Show methods read it back from there.
 */
#include "character/person_grid.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "dialog/character_dialogs.h"
#include "dialog/detail_dialogs.h"
#include "gallery/count_bonus.h"
#include "gallery/image_pages.h"
#include "ui/character_skelar.h"
#include "ui/tabs.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Gallery::GalleryCharacterDataStore;

// ---------------------------------------------------------------- character list

struct GalleryCharacterArguments {
  int TeamId = 0;  // most recently selected; 0: the first team
};
struct GalleryCharacterDetailArguments {
  std::vector<std::shared_ptr<const GalleryCharacterIconData>> CharacterDataList;  // pages of the detail screen
  int SelectIndex = 0;
};

class GalleryCharacterPresenter : public GalleryPresenterBase {
 public:
  Ref<TeamPersonsView> view;
  Ref<GalleryCountBonusView> countBonusView;
  LAYOUT_OF(GalleryPresenterBase, GalleryCharacterPresenter, view, countBonusView);

  // The marks for new characters are cleared on leaving, so they last as long as the list is open.
  Task<> Exit(SceneName) override {
    GetDataStore<Model::Character::CharacterDataStore>().ClearNewCharacterIds();
    co_return;
  }

 protected:
  void Initialize() override {
    view->teamScrollView->OnClick().Subscribe([](auto& team) {
      // Remembers the team for the next Show, which passes it on to the view.
      GameManager::KeepArguments(GalleryCharacterArguments{team->TeamId});
    }).AddTo(*this);
    view->characterGrid->OnClick().Subscribe([this](auto& person) {
      const auto& shown = view->persons.DataList();
      // The position is looked up in the list as shown, because the same list becomes the pages of
      // the detail screen.
      const int index = ToInt(std::ranges::find(shown, person) - shown.begin());
      GameManager::ChangeScene(SceneName::GalleryCharacterDetail, GalleryCharacterDetailArguments{shown, index});
    }).AddTo(*this);
  }
  void Show() override {
    countBonusView->ShowBoxes();
    const auto& all = *GetDataStore<GalleryCharacterDataStore>().GalleryCharacterDict;
    // Without stored arguments the default TeamId 0 is used, which selects the first team.
    view->Show({all.begin(), all.end()}, TeamsOfGallery(),
               GameManager::GetArguments<GalleryCharacterArguments>().value_or(GalleryCharacterArguments()).TeamId);
  }
};

class GalleryCharacterScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, GalleryCharacterScene);
};

// ---------------------------------------------------------------- details of a character, with all variants

struct GalleryCharacterDetailCharacterScrollItemData {
  const MasterData::CharacterT* Character = nullptr;
  bool IsGet = false, IsSelected = false;
};
class GalleryCharacterDetailCharacterScrollItemView : public TypedViewBase<GalleryCharacterDetailCharacterScrollItemData> {
 public:
  Ref<Image> charaImage;
  Ref<Object> selectImage, lockImage;
  Ref<Label> title;
  LAYOUT_OF(ViewBase, GalleryCharacterDetailCharacterScrollItemView, charaImage, selectImage, lockImage, title);
  void Refresh(const GalleryCharacterDetailCharacterScrollItemData& variant) override {
    TypedViewBase::Refresh(variant);
    id = variant.Character->Id;
    object->name = "card" + std::to_string(id);  // for test scripts
    // The subscription is held in a member, so the next Refresh of a reused cell replaces the one
    // for the previous icon.
    icon = IconLoader::LoadCharacterIcon(variant.Character->IconName, *charaImage);
    title->text = variant.Character->Title;
    selectImage->SetActive(variant.IsSelected);
    lockImage->SetActive(!variant.IsGet);
  }
  // Read by the presenter's click handler to find out which variant was tapped.
  int id = 0;

 private:
  Subscription icon;
};

class GalleryCharacterDetailPresenter : public GalleryPresenterBase {
 public:
  Ref<ImagePagesView> pages;
  Ref<InfiniteScrollView> characterListScrollView;
  Ref<MasterCharacterSkillsView> characterSkillsView;
  Ref<CharacterDataSender> sender;
  Ref<ScrollArea> flavorTextScroll;
  Ref<SwitchCharaViewButton> characterViewButton;
  Ref<CharacterSkelar> characterSkelar;
  Ref<Object> avatarArea;
  Ref<VelnorButton> zoomButton;
  LAYOUT_OF(GalleryPresenterBase, GalleryCharacterDetailPresenter, pages, characterListScrollView, characterSkillsView, sender,
            flavorTextScroll, characterViewButton, characterSkelar, avatarArea, zoomButton);

 protected:
  void Show() override {
    arguments = GameManager::GetArguments<GalleryCharacterDetailArguments>().value_or(GalleryCharacterDetailArguments());
    // Without a list there is nothing to page through, so the player is taken to the character
    // list instead.
    if (arguments.CharacterDataList.empty()) return GameManager::ChangeScene(SceneName::GalleryCharacter);
    // Gives each page the picture of the person's first variant, so every person needs at least
    // one. This has to be complete before ShowPerson, which overwrites the entry of the selected
    // page.
    for (auto& person : arguments.CharacterDataList) images.push_back({ImageKind::CharacterCardImage, VariantsOf(*person)[0]->IconName});
    ShowPerson(arguments.SelectIndex);
    ChangeCharacterView(false);
  }
  void Initialize() override {
    pages->OnChangeIndex().Subscribe([this](int index) {
      // Ignores reports of the page already shown. Without this check, such a report would switch
      // from the variant being viewed back to the first one.
      if (index != arguments.SelectIndex) ShowPerson(index);
    }).AddTo(*this);
    characterListScrollView->OnClickItem<GalleryCharacterDetailCharacterScrollItemView>([this](auto& variant) { ShowVariant(variant.id); });
    zoomButton->OnClick().Subscribe([this] {
      // Reads shown at the time of the tap, so the dialog gets the variant selected last.
      ImageZoomDialog::Show(ImageKind::CharacterCardImage, shown->IconName).Forget();
    }).AddTo(*this);
    characterViewButton->OnClickCharaView().Subscribe([this](bool isFigure) { ChangeCharacterView(isFigure); }).AddTo(*this);
  }

 private:
  static std::vector<const MasterData::CharacterT*> VariantsOf(const GalleryCharacterIconData& person) {
    return GetDataStore<GalleryCharacterDataStore>().GetTotalCharacterDataByPersonId(person.PersonId);
  }
  // Stores the new index with the kept arguments, so they always name the current page. A person
  // opens with the first variant.
  void ShowPerson(int index) {
    arguments.SelectIndex = index;
    GameManager::KeepArguments(arguments);
    ShowVariant(VariantsOf(*arguments.CharacterDataList[index])[0]->Id);
  }
  // The id has to belong to the selected person. With an unknown id no variant would be marked,
  // and shown would still point to the previous one.
  void ShowVariant(int id) {
    const auto& person = *arguments.CharacterDataList[arguments.SelectIndex];
    const auto owned = GetDataStore<GalleryCharacterDataStore>().GetPossessionCharacterDataByPersonId(person.PersonId);
    std::vector<GalleryCharacterDetailCharacterScrollItemData> variants;
    for (auto* variant : VariantsOf(person)) {
      // Variants that the player doesn't own are listed too, but with a lock.
      const bool isOwned = std::ranges::count(owned, variant->Id, &Models::UserCharacterGallery::CharacterId) > 0;
      variants.push_back({variant, isOwned, variant->Id == id});
      if (variant->Id == id) shown = variant;
    }
    characterListScrollView->Refresh(std::move(variants));
    // The page's picture is replaced before the pages are drawn again, so the new variant appears
    // at once.
    images[arguments.SelectIndex].Image = shown->IconName;
    pages->Show(images, arguments.SelectIndex);

    // Uses the maximum level for the highest rarity, so the values are those of a fully raised
    // character, whether or not the player owns it.
    const int level = CharacterLevelsExtensions::GetMaxLevel(Constants::GetInt("CHARACTER_MAX_RARITY"), 0);
    sender->SetData(id, shown->InitialRarity, level, 0, level, 0);
    characterSkillsView->SetCharacter(MasterCharacterId(id));
    // Keeps the scroll position of the previous text from carrying over to the new one.
    flavorTextScroll->SetPosition({0, 1});
    // Loads a figure only while its area is visible. Otherwise ChangeCharacterView does it later,
    // using shown.
    if (avatarArea->IsActive()) figureLoad = LoadFigure(shown->AvatarName);
  }
  // Switches between the animated figure, as in battles, and the image.
  void ChangeCharacterView(bool isFigure) {
    characterViewButton->ChangeButton(isFigure);
    avatarArea->SetActive(isFigure);
    // The pages only become transparent and stay active, whereas the figure's area and the zoom
    // button are switched on and off.
    pages->look->alpha = isFigure ? 0.0f : 1.0f;
    zoomButton->object->SetActive(!isFigure);
    // Going back to the image puts an empty task in place of a load that may still be running.
    figureLoad = isFigure ? LoadFigure(shown->AvatarName) : Task<>();
  }
  Task<> LoadFigure(std::string avatar) {
    // The animation starts only after the wait, since it needs the loaded figure. The name is
    // passed by value, so it belongs to the coroutine.
    co_await characterSkelar->Load(std::move(avatar));
    characterSkelar->Play("idle");
  }

  GalleryCharacterDetailArguments arguments;
  std::vector<GalleryImage> images;  // for each character, the variant that was selected last
  // Points to a master data row that isn't owned here; null until ShowVariant has run for the
  // first time.
  const MasterData::CharacterT* shown = nullptr;
  Task<> figureLoad;
};

class GalleryCharacterDetailScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, GalleryCharacterDetailScene);
};

}  // namespace Velnor
