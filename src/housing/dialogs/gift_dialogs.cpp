/*
 * Lets the player choose a character, an owned gift and a quantity, then sends the gift and shows
 * what it brought. ShowVuvoSelectPersonDialog awaits ShowVuvoGiftDialog, which awaits
 * ShowVuvoGiftAmountDialog. True travels back up once a gift was given and makes the character
 * list reload; false returns to the step before. The views display the parameters they receive and
 * report clicks as numbers, while the coroutines send the request through the model. Clicks and
 * closing are merged into one stream, so closing needs a number that no choice can have: -1 for
 * indices, 0 for quantities.
 */
#include "common/color_type.h"
#include "common/text_manager.h"
#include "dialog/reward_dialogs.h"
#include "housing/dialogs/dialogs.h"
#include "housing/dialogs/gift_sort_button.h"
#include "housing/dialogs/widgets.h"
#include "media/sound_manager.h"
#include "ui/gauge_bar.h"
#include "ui/grid/scroll_controller.h"

// Gift dialogs: recipient, gift, quantity, result.
namespace Velnor::Vuvo2 {

// ---------------------------------------------------------------- friendship

// A value before and after the gift.
class GiftChangeValue : public ViewBase {
 public:
  Ref<Label> before, after;
  LAYOUT_OF(ViewBase, GiftChangeValue, before, after);

  void Show(const std::string& from, const std::string& to) {
    before->text = from;
    after->text = to;
    // Compares the formatted texts, so a change too small to appear in them gets no highlight.
    after->color = GetColor(from == to ? ColorType::CommonWhiteText : ColorType::Increase);
  }
};

// A character's friendship before and after the gift.
class FriendshipView : public ViewBase {
 public:
  Ref<Image> face;
  Ref<Label> name, exp;
  Ref<GiftChangeValue> level, bonus, income;
  Ref<GaugeBar> gaugeBefore, gaugeAfter;
  LAYOUT_OF(ViewBase, FriendshipView, face, name, exp, level, bonus, income, gaugeBefore, gaugeAfter);

  void SetPerson(const UserPerson& person) {
    imageLoad = IconLoader::LoadPersonIcon(person.Image, *face);
    name->text = person.Name;
  }
  // Used both for the preview while the quantity changes and for the final result, so it takes two
  // complete levels and reads nothing from the model.
  void Show(const PersonLevel& before, const PersonLevel& after) {
    const auto text = [](const char* key, auto value) { return TextManager::Format(key, value); };
    level->Show(text("COMMON_LEVEL_VALUE", before.Level), text("COMMON_LEVEL_VALUE", after.Level));
    // The rate is stored in tenths: 25 is shown as 2.5. Without the cast the integer division
    // would give 2.
    const auto rate = [&](const PersonLevel& at) {
      return text("VUVO_GIFTAMOUNT_BONUS_RATE", static_cast<float>(at.FriendlyBonusRate) / 10);
    };
    bonus->Show(rate(before), rate(after));
    income->Show(text("COMMON_SET_COMMA", before.GainGold), text("COMMON_SET_COMMA", after.GainGold));
    // Progress within the old level has no meaning on the scale of a new one, so after a level-up
    // the earlier gauge is empty and the whole fill counts as gained.
    gaugeBefore->amount = before.Level == after.Level ? before.ExpRate() : 0;
    gaugeAfter->amount = after.IsLimit ? 1 : after.ExpRate();
    // Exp is a running total, while the text shows progress within the level. With Exp 130,
    // expBase 100 and expLimit 200 it shows 30 of 100. At the last level a fixed text replaces the
    // fraction.
    exp->text = after.IsLimit ? Text("SKILL_LEVEL_MAX")
                              : TextManager::Format("COMMON_SET_COMMA_FRACTION", after.Exp - after.expBase, after.expLimit - after.expBase);
  }

 private:
  Subscription imageLoad;
};

// ---------------------------------------------------------------- recipient

struct VuvoSelectPersonDialogParameter {
  std::vector<UserPerson> IPersons;
};

class VuvoSelectPersonDialogView : public ClosableDialogViewBase<VuvoSelectPersonDialogParameter> {
 public:
  Ref<HouseCardList> cards;
  LAYOUT_OF(ClosableDialogViewBase, VuvoSelectPersonDialogView, cards);

  // The index matches the vector last given to RefreshView, because the cards are built in its
  // order.
  Stream<int> OnClickIcon() const { return cards->OnClick; }
  void RefreshView(const std::vector<UserPerson>& persons) {
    // The list keeps its own copy of the persons, since it is called again on each redraw, after
    // the argument may be gone. There are no tabs to tell apart, so the tab number is ignored.
    cards->list = [persons](int) {
      std::vector<HouseCardData> all;
      for (auto& person : persons)
        all.push_back({.Id = person.ID.Value,
                       .Kind = ImageKind::PersonIcon,
                       .Image = person.Image,
                       .Name = person.Name,
                       .Status = TextManager::Format("COMMON_LEVEL_VALUE", person.Level.Level),
                       .Tag = person.Level.IsLimit ? Text("SKILL_LEVEL_MAX") : ""});
      return all;
    };
    cards->Open();
  }

 protected:
  void SetParameters(const VuvoSelectPersonDialogParameter& parameter) override { RefreshView(parameter.IPersons); }
};

// ---------------------------------------------------------------- gift

struct VuvoGiftDialogParameter {
  std::vector<GiftItem> Items;
};

class VuvoGiftDialogView : public ClosableDialogViewBase<VuvoGiftDialogParameter> {
 public:
  Ref<HouseCardList> cards;
  LAYOUT_OF(ClosableDialogViewBase, VuvoGiftDialogView, cards);
  Stream<int> OnClickIcon() const { return cards->OnClick.Select([this](int card) { return order[card]; }); }  // index into the items

 protected:
  void SetParameters(const VuvoGiftDialogParameter& parameter) override {
    // Starts as 0, 1, 2 and so on, which keeps the order chosen by the caller until a sort button
    // changes it.
    order.resize(parameter.Items.size());
    std::iota(order.begin(), order.end(), 0);
    // The items are copied, but the order is read through this, so a later sort shows up at the
    // next redraw without replacing the function.
    cards->list = [this, items = parameter.Items](int) {
      std::vector<HouseCardData> all;
      for (const int place : order) {
        const GiftItem& item = items[place];
        // HouseCard uses the Id as the name of its object. A click reports the card's position
        // instead, which OnClickIcon translates through order.
        all.push_back({.Id = place + 1,
                       .Kind = ImageKind::ItemIcon,
                       .Image = item.IconPath,
                       .Name = item.Name,
                       .Status = TextManager::Format("COMMON_COUNT", item.Count),
                       .Note = TextManager::Format("COMMON_PLUS_SET_COMMA", item.GainExp),
                       .Tag = item.Favorite ? Text("VUVO_GIFT_FAVORITE") : ""});
      }
      return all;
    };
    // With a sort button the subscription opens the list, after sorting it, so Open is called
    // directly only when there is no button.
    if (const auto sorter = object->GetInChildren<GiftSortButton>())  // only in the older dialog layout
      sorting = sorter->IsAscend.Subscribe([this, items = parameter.Items](bool isAscend) {
        // Sorts the indices and leaves the items in place, so that a reported index still fits the
        // caller's vector. With IDs 30, 10, 20 ascending order becomes 1, 2, 0, and a click on the
        // first card reports 1.
        std::ranges::sort(order, [&](int a, int b) { return isAscend ? items[a].ID < items[b].ID : items[b].ID < items[a].ID; });
        cards->Open();
      });
    else cards->Open();
  }

 private:
  std::vector<int> order;  // indices of the items, in display order
  Subscription sorting;
};

// ---------------------------------------------------------------- quantity

struct VuvoGiftAmountDialogParameter {
  UserPerson Person;
  GiftItem Item;
};

// Reward for a friendship level.
class GiftRewardIcon : public TypedViewBase<RewardItem> {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> level;
  Ref<Object> mask;
  LAYOUT_OF(ViewBase, GiftRewardIcon, icon, level, mask);

  void Refresh(const RewardItem& reward) override {
    icon->Refresh(reward.Item, !reward.Acquired);
    level->text = TextManager::Format("COMMON_LEVEL_VALUE", reward.Level);
    mask->SetActive(reward.Acquired);
  }
};

// Maximum quantity: limited by the owned pieces, and by what is needed to reach the last level.
static int LimitOf(const UserPerson& person, const GiftItem& item) {
  // The largest possible experience gives the last level, and its expBase is the total at which
  // that level begins.
  const int missing = PersonLevelFactory::FromExp(std::numeric_limits<int>::max()).expBase - person.Level.Exp;
  // Rounds up, so the last piece may overshoot: with 250 missing and 100 per piece, (250 + 99) /
  // 100 gives 3. The divisor is at least 1 to prevent a division by zero for a gift without
  // experience.
  return std::min(item.Count, (missing + item.GainExp - 1) / std::max(1, item.GainExp));
}

class VuvoGiftAmountDialogView : public ClosableDialogViewBase<VuvoGiftAmountDialogParameter> {
 public:
  Ref<Image> itemIcon;
  Ref<Label> itemName, description, owned, gain;
  Ref<FriendshipView> friendship;
  Ref<AmountChanger> amount;
  Ref<InfiniteScrollView> rewards;
  Ref<DecideButton> okButton;
  Ref<Timeline> successAnimator;
  LAYOUT_OF(ClosableDialogViewBase, VuvoGiftAmountDialogView, itemIcon, itemName, description, owned, gain, friendship, amount, rewards,
            okButton, successAnimator);

  Stream<int> OnClickOk() const {
    // The amount is read at the moment of the click, not when the stream is created.
    return okButton->OnDecide().Select([this](Unit) { return *amount->Amount; });
  }
  Task<> PlayAnimator() {
    PlaySE(SEType::SeCmEvtPos);
    const auto tape = object->Find("tape");
    tape->SetActive(false);  // it would cover the animation
    successAnimator->object->SetActive(true);
    co_await successAnimator->Play("IntimacyUp");
    successAnimator->object->SetActive(false);
    tape->SetActive(true);
  }

  void OnCreate() override {
    ClosableDialogViewBase::OnCreate();
    // Subscribed here once, before SetParameters fills in the person and item; ShowFriendship
    // therefore has to cope with an empty item.
    amount->Amount.Subscribe([this] { ShowFriendship(); }).AddTo(*this);
  }

 protected:
  void SetParameters(const VuvoGiftAmountDialogParameter& parameter) override {
    person = parameter.Person;
    item = parameter.Item;
    imageLoad = IconLoader::LoadItemIcon(item.IconPath, *itemIcon);
    itemName->text = item.Name;
    description->text = item.Description;
    owned->text = TextManager::Format("COMMON_SET_COMMA", item.Count);
    gain->text = TextManager::Format("COMMON_PLUS_SET_COMMA", item.GainExp);
    friendship->SetPerson(person);
    // At the last level the button shows this reason instead of reporting an amount. This matters
    // because AmountChanger offers at least 1 even when LimitOf finds nothing missing.
    okButton->SetRefusal(person.Level.IsLimit ? Text("VUVO_ERROR_LEVEL_LIMIT") : "");
    amount->Begin(LimitOf(person, item));
    // The preview also depends on the person and the item, so it is refreshed even if the amount
    // was already 1.
    ShowFriendship();

    std::vector<RewardItem> all = PersonLevelFactory::Rewards(person.Level.Level);
    // Levels without a reward are removed before the search, so that the position found below is a
    // position in the displayed list.
    std::erase_if(all, [](auto& reward) { return !reward.HasReward(); });
    const auto next = std::ranges::find(all, false, &RewardItem::Acquired);
    // Both numbers must be taken before the vector is moved into the scroll view. If every reward
    // is acquired, place equals count.
    const int place = ToInt(next - all.begin()), count = ToInt(all.size());
    rewards->Refresh(std::move(all));
    // Shows the next reward at the left edge: ScrollTo() scrolls only as far as needed, and here it comes from the end of the list.
    rewards->ScrollTo(count - 1);
    // With nothing left to acquire, the list stays scrolled to its end.
    if (place < count) rewards->ScrollTo(place);
  }

 private:
  void ShowFriendship() {
    if (!item.Count) return;  // no parameters yet
    // Computes the level locally from the total experience, without a request. With 130
    // experience, 20 per piece and an amount of 3 it previews the level for 190.
    friendship->Show(person.Level, PersonLevelFactory::FromExp(person.Level.Exp + item.GainExp * *amount->Amount));
  }

  UserPerson person;
  GiftItem item;
  Subscription imageLoad;
};

// ---------------------------------------------------------------- result

struct VuvoGiftResultDialogParameter {
  UserPerson Before;
  PersonLevel After;
  GiftReturn Reward;
};

class VuvoGiftResultDialogView : public ClosableDialogViewBase<VuvoGiftResultDialogParameter> {
 public:
  Ref<FriendshipView> friendship;
  Ref<InfiniteScrollView> rewards;
  Ref<Object> nothingText, overText;
  LAYOUT_OF(ClosableDialogViewBase, VuvoGiftResultDialogView, friendship, rewards, nothingText, overText);

 protected:
  void SetParameters(const VuvoGiftResultDialogParameter& parameter) override {
    friendship->SetPerson(parameter.Before);
    friendship->Show(parameter.Before.Level, parameter.After);
    std::vector<RewardLine> lines;
    for (auto& item : parameter.Reward.Items) lines.push_back({item});
    // Has to be read before the lines are moved into the scroll view.
    nothingText->SetActive(lines.empty());
    rewards->Refresh(std::move(lines));
    overText->SetActive(parameter.Reward.IsSendPresentBox);
    // The sound marks a level-up; a gift that only adds experience stays silent.
    if (parameter.Before.Level.Level < parameter.After.Level) PlaySE(SEType::SeCmEvtPos);
  }
};

// ---------------------------------------------------------------- dialog flow

// Returns true if the gift was given.
static Task<bool> ShowVuvoGiftAmountDialog(Ref<VuvoModel> model, UserPerson person, GiftItem item) {
  const auto dialog = co_await CustomDialog<VuvoGiftAmountDialogView>::Open({person, item});
  std::optional<GiftReturn> reward;
  while (!reward) {  // if the server refuses, the player can try again
    // AmountChanger keeps the amount at 1 or more, so 0 can stand for closing the dialog.
    const int amount = co_await Merge(dialog->OnClickOk(), dialog->OnClickClose().As(0)).First();
    if (!amount) {
      co_await dialog->Close();
      co_return false;
    }
    // An empty result leaves the loop running and the dialog open, with the chosen amount still in
    // place.
    reward = co_await model->Gift(person.ID, item.ID, amount);
  }
  co_await dialog->PlayAnimator();
  co_await dialog->Close();
  // The person passed in still holds the level from before the gift, which the result dialog needs
  // for comparison. The new level is therefore read from the model, after the request has
  // finished.
  const auto persons = model->UserData.Persons();
  const PersonLevel after = std::ranges::find(persons, person.ID, &UserPerson::ID)->Level;
  co_await CustomDialog<VuvoGiftResultDialogView>::Show({person, after, *reward});
  co_return true;
}

// Returns true as soon as one gift was given, and false if the player closes the list. Closing the
// amount dialog leads back to this list.
static Task<bool> ShowVuvoGiftDialog(Ref<VuvoModel> model, UserPerson person) {
  std::vector<GiftItem> items = model->UserData.Gifts(person);
  std::erase_if(items, [](auto& item) { return item.Count == 0; });
  // The largest gain comes first, and equal gains are ordered by ID: gains 50 (ID 3), 100 (ID 7)
  // and 100 (ID 2) give IDs 2, 7, 3. Both filtering and sorting must happen before the dialog
  // opens, because it answers with indices into this vector.
  std::ranges::sort(items, {}, [](auto& item) { return std::pair(-item.GainExp, item.ID); });
  const auto dialog = co_await CustomDialog<VuvoGiftDialogView>::Open({items});
  for (;;) {
    const int chosen = co_await Merge(dialog->OnClickIcon(), dialog->OnClickClose().As(-1)).First();
    if (chosen < 0) break;
    if (co_await WaitBehind(dialog->object, ShowVuvoGiftAmountDialog(model, person, items[chosen]))) co_return true;
  }
  co_await dialog->Close();
  co_return false;
}

Task<bool> ShowVuvoSelectPersonDialog(Ref<VuvoModel> model) {
  const auto dialog = co_await CustomDialog<VuvoSelectPersonDialogView>::Open({model->UserData.Persons()});
  for (;;) {
    const int chosen = co_await Merge(dialog->OnClickIcon(), dialog->OnClickClose().As(-1)).First();
    if (chosen < 0) break;
    // The persons are fetched again for each gift, so the next dialogs start from the current
    // level. The index fits as long as the model lists the characters in the displayed order.
    if (co_await WaitBehind(dialog->object, ShowVuvoGiftDialog(model, model->UserData.Persons()[chosen])))
      dialog->RefreshView(model->UserData.Persons());
  }
  co_await dialog->Close();
  co_return false;  // always return to the menu
}

}  // namespace Velnor::Vuvo2
