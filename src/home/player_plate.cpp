/*
 * Keeps the labels in step with the user data store, or shows a given experience total through
 * ShowTotal. Both ways end in ShowExp, which draws the bar, the percentage and the fraction.
 */
#include "home/player_plate.h"

#include "common/text_manager.h"
#include "datastore/player_levels.h"
#include "datastore/user_data_store.h"

namespace Velnor {

void PlayerPlate::OnStart() {
  ViewBase::OnStart();
  const auto& user = Model::GetDataStore<Model::UserDataStore>();
  const auto show = [this](auto& value, const Ref<Label>& label, auto toText) {
    // Copies the label and the converter, since the parameters are gone when a value changes
    // later.
    if (label) value.Subscribe([=](auto& now) { label->text = toText(now); }).AddTo(*this);
  };
  show(user.Nickname, userNameText, [](const std::string& name) { return name; });
  show(user.Level, userLvText, [](int level) { return std::to_string(level); });
  show(user.VipLevel, vipText, [](int level) { return "VIP " + std::to_string(level); });
  CombineLatest<int, int, int>(user.Exp, user.NowLevelExp, user.NextLevelExp).Subscribe([this](auto& exps) {
    std::apply([this](auto... exp) { ShowExp(exp...); }, exps);
  }).AddTo(*this);
}

void PlayerPlate::ShowTotal(int exp) {
  using namespace PlayerLevelsExtensions;
  const int level = FindLevelFromExp(exp);
  if (userLvText) userLvText->text = std::to_string(level);
  ShowExp(exp, FindLevelExpFromLevel(level), FindNextLevelExpFromLevel(level));
}

void PlayerPlate::ShowExp(int exp, int now, int next) {
  using namespace PlayerLevelsExtensions;
  // Testing next > now also keeps the division below from dividing by zero.
  const bool hasNextLevel = next > now && FindRecordFromLevel(FindLevelFromExp(exp) + 1);
  // With exp 150, now 100 and next 300 this is 50 / 200 = 0.25, shown as 25 percent. Without a
  // next level the bar is full.
  const float progress = hasNextLevel ? Clamp01(static_cast<float>(exp - now) / (next - now)) : 1;
  if (userExpImg) {
    userExpImg->SetActive(progress > 0);
    userExpImg->transform.anchorMax.x = progress;
  }
  // Rounds down, so 99.9 percent still reads 99.
  if (userExpText) userExpText->text = TextManager::Format("COMMON_PERCENT", FloorToInt(progress * 100));
  if (userExpFraction)
    userExpFraction->text = hasNextLevel ? TextManager::Format("COMMON_SET_COMMA_FRACTION", exp - now, next - now) : "MAX";
}

}  // namespace Velnor
