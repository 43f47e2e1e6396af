/*
 * Holds what growth scenes share: taking the target from the scene arguments, showing the price
 * and running the growth. Begin follows once the target is found. While a refusal is set, Execute
 * shows its message instead of calling Grow; otherwise it goes back once Grow succeeds.
 */
#include "character/growth_scene.h"

#include "character/character_select.h"
#include "common/color_type.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "datastore/character_data_store.h"
#include "datastore/user_data_store.h"
#include "media/sound_manager.h"
#include "ui/overlay_text.h"

namespace Velnor {

Task<> GrowthSceneBase::OnStartAsync() {
  executeButton->OnClick().Subscribe([this] { Execute().Forget(); }).AddTo(*this);
  co_return;
}

Task<> GrowthSceneBase::CoEntranceDirection(SceneName previous) {
  target = GameManager::GetArguments<CharacterArguments>().value_or(CharacterArguments()).id;
  // Without arguments, or with an unknown ID, there is nothing to grow, so Begin and the base
  // entrance don't run.
  if (!Target()) {
    GameManager::ChangeScene(SceneName::CharacterTop);
    co_return;
  }
  Begin();
  co_await VelnorSceneBase::CoEntranceDirection(previous);
}

std::shared_ptr<const Model::Character::CharacterData> GrowthSceneBase::Target() const {
  return Model::GetDataStore<Model::Character::CharacterDataStore>().Get(target);
}

bool GrowthSceneBase::ShowGold(int gold) {
  // Having exactly the price is enough.
  const bool isRich = gold <= *Model::GetDataStore<Model::UserDataStore>().Gold;
  executeGoldText->text = TextManager::Format("COMMON_SET_COMMA", gold);
  executeGoldText->color = GetColor(isRich ? ColorType::CommonWhiteText : ColorType::NumNotEnough);
  return isRich;
}

void GrowthSceneBase::SetRefusal(const char* message) {
  refusal = message;
  executeButton->SetGrayout(refusal != nullptr);
}

Task<> GrowthSceneBase::Execute() {
  if (refusal) {
    PlaySE(SEType::SeNg);
    OverLayText::Show(Text(refusal));
    co_return;
  }
  auto block = HeaderHistory::Instance()->GetBlockHandler();
  if (!co_await Grow()) co_return;
  // The block is lifted before going back. ReturnMethod may give nothing, and then no return is
  // made.
  block.Dispose();
  if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
}

}  // namespace Velnor
