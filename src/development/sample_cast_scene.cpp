/*
 * Shows a list of characters and a page with the details of the one that was tapped. A row keeps
 * the id of its character and sends it along with the scene change; the presenter of the second
 * screen reads it back and looks the character up in the master data. The way back comes from the
 * header history.
 */
#include "calls/network_model_base.h"
#include "common/constants/tutorial.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/presented_scene.h"
#include "engine/assets/assets.h"
#include "framework/infinite_scroll_view.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

// Example of two screens with arguments and back navigation: --scene SampleCast
namespace Velnor {

using MasterData::CharacterT;

// Used by both screens, so a name reads the same in the list and in the details.
static std::string FullName(const CharacterT& character) {
  return TextManager::Format("CHARACTER_NAME_ONE_LINE", character.Title, character.Name);
}

class SampleCastRow : public TypedViewBase<CharacterT> {
 public:
  Ref<Image> face;
  Ref<Label> name;
  LAYOUT_OF(ViewBase, SampleCastRow, face, name);

  void OnStart() override {
    TypedViewBase::OnStart();
    // Connected once per row. The handler reads characterId at the time of the click, so it
    // follows each Refresh of the row.
    object->Get<VelnorButton>()
        ->OnClick()
        .Subscribe([this] { GameManager::ChangeScene(SceneName::SamplePerson, characterId); })
        .AddTo(*this);
  }
  void Refresh(const CharacterT& character) override {
    characterId = character.Id;
    name->text = FullName(character);
    // Replacing the former load keeps a late icon from appearing on a row that now shows somebody
    // else.
    imageLoad = IconLoader::LoadCharacterIcon(character.IconName, *face);
  }

 private:
  int characterId = 0;
  Subscription imageLoad;  // of the current character; loading another one cancels it
};

class SampleCastModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, SampleCastModel);

  Task<std::vector<CharacterT>> Load() {
    // A failed download gives an empty list, and the screen opens without rows.
    if (!co_await SetupRemoteData("", 0)) co_return {};
    // The back key works only after the tutorial.
    UpdateUser(Models::User{.Level = 1, .TutorialState = Server::Const::AppConst::TutorialState::Completed});
    const auto& characters = MasterDataManager::Get<MasterData::Characters>();
    co_return std::vector(characters.begin(), characters.end());
  }
};

// List of all characters.
class SampleCastPresenter : public ScreenPresenter {
 public:
  Ref<SampleCastModel> model;
  Ref<InfiniteScrollView> list;
  LAYOUT_OF(ScreenPresenter, SampleCastPresenter, model, list);

  Task<> Enter() override { list->Refresh(co_await model->Load()); }
};

// Details of the character whose id is the argument.
class SamplePersonPresenter : public ScreenPresenter {
 public:
  Ref<Image> image;
  Ref<Label> name, description;
  Ref<VelnorButton> backButton;
  LAYOUT_OF(ScreenPresenter, SamplePersonPresenter, image, name, description, backButton);

  Task<> Enter() override {
    const auto character =
        MasterDataManager::Get<MasterData::Characters>().ListByKey(GameManager::GetArguments<int>().value_or(0));
    name->text = FullName(*character);
    description->text = character->Description;
    // Comes last because it suspends: the texts are already set while the picture loads.
    image->sprite = co_await Assets::LoadSprite("Character/chara_waistup_l_" + character->IconName);
  }

 protected:
  void Initialize() override {
    backButton->OnClick().Subscribe([] {
      // The history hands out the way back as a function. It can be empty, and then the click does
      // nothing.
      if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
    }).AddTo(*this);
  }
};

// Adds only its layout; the work of this screen is in SampleCastPresenter.
class SampleCastScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, SampleCastScene);
};
class SamplePersonScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, SamplePersonScene);
};

}  // namespace Velnor
