/*
 * Asks whether a quest should be played repeatedly and reduces the answer to a bool: stamina is
 * read from the user store at the moment of asking, and the dialog shows it before and after one
 * play.
 */
#include "quest/quest_repeat.h"

#include "common/text_manager.h"
#include "datastore/user_data_store.h"

namespace Velnor {

void QuestRepeatConfirmDialogView::SetParameters(const QuestRepeatConfirmDialogParameter& parameter) {
  const std::string difficulty = DifficultyName(parameter.Difficulty);
  nameText->text = TextManager::Format("START_BATTLE_CONFIRM_DIALOG_AREA_NAME", parameter.EpisodeName, difficulty);
  actionPointBeforeText->text = TextManager::Format("COMMON_SET_COMMA", parameter.ActionPoint);
  // Only a single play is deducted: 50 stamina at a cost of 12 shows 38.
  actionPointAfterText->text = TextManager::Format("COMMON_SET_COMMA", parameter.ActionPoint - parameter.NeedActionPoint);
}

Task<bool> ShowRepeatConfirmDialog(Quest quest, AppConst::Difficulty difficulty) {
  const int points = *Model::GetDataStore<Model::UserDataStore>().ActionPoint;
  const auto dialog = co_await CustomDialog<QuestRepeatConfirmDialogView>::Open({quest.Name, quest.ActionPoint, points, difficulty});
  const bool isSure =
      co_await Merge(dialog->okButton->OnClick().As(true), Merge(dialog->closeButton->OnClick(), dialog->OnClickModal()).As(false)).First();
  co_await dialog->Close();
  co_return isSure;
}

}  // namespace Velnor
