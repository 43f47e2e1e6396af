/*
 * Connects the buttons of a scene to calls that open dialogs, overlays and header animations with
 * made-up values. The start code first prepares the model and a sample user, then registers the
 * buttons, and at last loads the header and fills the views that are visible without a click. Most
 * dialogs are started without waiting for their result; those without a helper of their own go
 * through a shared template that opens them, waits for a click and closes them. Samples used by
 * several buttons are static members, since the handlers can't capture anything.
 */
#include "battle/flow/start_dialogs.h"
#include "calls/network_model_base.h"
#include "common/constants/tutorial.h"
#include "common/text_manager.h"
#include "core/header.h"
#include "core/loading_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/user_vip_data_store.h"
#include "development/developer_tools.h"
#include "dialog/character_dialogs.h"
#include "dialog/detail_dialogs.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/questions.h"
#include "dialog/result_dialogs.h"
#include "dialog/reward_dialogs.h"
#include "dialog/stamina_dialogs.h"
#include "dialog/vip_dialogs.h"
#include "dialog/web_view_dialog.h"
#include "engine/base/format.h"
#include "engine/scene/scenes.h"
#include "framework/dialogs.h"
#include "framework/infinite_scroll_view.h"
#include "gacha/gacha_dialogs.h"
#include "item/item_count_dialog.h"
#include "masterdata/master_data_manager.h"
#include "shop/crystal_shop.h"
#include "startup/download_helper.h"
#include "ui/overlay_text.h"
#include "ui/ranking.h"

namespace Velnor {

// Adds nothing to its base, but gives the scene a concrete model type for its layout.
class WindowSampleModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, WindowSampleModel);
};

// Demo of the shared dialogs, with a button for each: --scene WindowSample
class WindowSampleScene : public VelnorSceneBase {
 public:
  Ref<WindowSampleModel> model;
  LAYOUT_OF(VelnorSceneBase, WindowSampleScene, model);

 protected:
  Task<> OnStartAsync() override {
    co_await model->SetupRemoteData("", 0);
    // Sample values for the dialogs that show the user's level and currencies.
    model->UpdateUser(Models::User{.Level = 3, .Crystal = 30, .FreeCrystal = 20,
                                   .TutorialState = Server::Const::AppConst::TutorialState::Completed, .Ruby = 5});
    // Forget() starts the task without waiting, so the click handler returns at once while the
    // dialog stays open.
    On("rewards", [] { RewardDialogs::ShowRewards(rewards).Forget(); });
    On("choice", [] { RewardDialogs::ChooseReward(rewards).Forget(); });
    On("items", [] {
      RewardDialogs::ShowItemList(Text("RECOVER_STAMINA_CONFIRM_ITEM"),
                                  {{.Item = {2, 1401001, 3}, .ButtonText = Text("ITEM_LIST_USE")}}, "").Forget();
    });
    On("reward", [] { RewardDialogs::ShowReward({2, 1201001, 1}, Text("REWARD_GET_MESSAGE")).Forget(); });
    On("levelUp", [] { ShowPlayerLevelUp(3, 4).Forget(); });
    On("missions", [] {
      // The first list holds the single missions, here one with a set flag and two without; the
      // second holds the reward for all of them together.
      ShowQuestMissions({{{"クリアする", {1, 2, 20}, true}, {"だれもたおれずにクリア", {2, 101011, 2}}, {"2分以内にクリア", {1, 1, 500}}},
                         {{"すべて達成", {1, 2, 50}}}}).Forget();
    });
    On("stamina", [] { AskHowToRecoverStamina().Forget(); });
    On("use", [] { ConfirmUseItem({{2, 1401001, 3}, 1, 12, 42, 999}).Forget(); });
    On("payStamina", [] { ConfirmPurchase(RecoverStaminaCurrencyDialogParamater{50, 120, 12}).Forget(); });
    On("payRoom", [] { ConfirmPurchase(InventoryExpansionDialogParameter{100, 5, 100}).Forget(); });
    On("pay", [] { ConfirmPurchase({.Type = PurchaseDialogType::ConsumePaidCrystal, .CostValue = 30}).Forget(); });
    On("payGold", [] { ConfirmPurchase({.Type = PurchaseDialogType::ConsumeGold, .CostValue = 5000}).Forget(); });
    On("rarity", [] { AskForRarity().Forget(); });
    On("character", [] { CharacterDetailDialog::ShowDialog(MasterCharacterId(101)).Forget(); });
    On("still", [] { StillDetailDialog::ShowDialog(MasterStillId(101)).Forget(); });
    On("vip", [] {
      // ShowClassUpDialog() takes no arguments, so its values have to be in the data store before
      // it is called.
      Model::GetDataStore<Model::UserVipDataStore>().SetVipClassupData({2, 4, 3000});
      ShowClassUpDialog().Forget();
    });
    On("single", [] { ShowFor<ShopPurchaseConfirmDialogView>({SampleItem()}).Forget(); });
    On("bought", [] { ShowFor<ShopItemSetPurchaseConfirmDialogView>({SampleItem(), true}).Forget(); });
    On("start", [] { ShowFor<Battle::StartBattleConfirmDialogView>({42, 6, "1-2", "水たまりが笑う", true}).Forget(); });
    On("daily", [] { ShowFor<Battle::DailyBattleDetailsDialogView>({}).Forget(); });
    // The same dialog as for "items", but with an empty list, to show the message that takes its
    // place.
    On("none", [] { RewardDialogs::ShowItemList(Text("RECOVER_STAMINA_CONFIRM_ITEM"), {}, Text("STAMINA_NO_ITEM")).Forget(); });
    On("count", [] {
      // ListByKey() is dereferenced unchecked, so the item table needs an entry with this id.
      Model::Item::ItemData item(*MasterDataManager::Get<MasterData::Items>().ListByKey(101011));
      item.ItemCount = 1300;
      // The last argument computes the preview for a chosen count. With 10 points per level, a
      // count of 57 gives level 5 of 120 and 7 of 10 points; 1200 gives level 120 and 0 points.
      ShowFor<ItemCountDialogView>({item, 12, 1200, [](int count) {
        return Facts{.Level = Amount{count / 10, 120}, .OffsetExp = Amount{count % 10, 10}};
      }}).Forget();
    });
    On("plot", [] { ShowAdvPlot(Text("WEBVIEW_TITLE_HELP"), longText).Forget(); });
    On("downloadType", [] { DownloadHelper::ShowDownloadTypeSelectDialog({}).Forget(); });
    On("download", [] { ConfirmBulkDownload(123'456'789).Forget(); });
    On("deck", [] { ConfirmRecommendedDeck(false).Forget(); });
    On("long", [] {
      // Stress test for the layout: long title, message, warning and button text at once. Both
      // kinds of break marks are removed from the message, so that it has to wrap by its width
      // alone.
      CommonDialogParameter parameter{.DialogSize = Size::Medium,
                                      .Title = "とても長い見出しでもきれいに収まるかどうかを見る窓",
                                      .Message = ReplaceAll(ReplaceAll(longText, "\\n", ""), "/n", ""),
                                      .AlertMessage = "三つのボタンと、二行になるほど長い注意書きが並ぶことは、めったにありませんが、たまにあります。",
                                      .NegativeButtonText = Text("DIALOG_COMMON_CANCEL"),
                                      .PositiveButtonText = "とても長い答えのボタン"};
      // The third button isn't part of the initializer above; it is set together with its sound.
      parameter.SetNeutralButton(Text("DIALOG_COMMON_CLOSE"), SEType::SeDialogClose);
      ShowFor<CommonDialogView>(parameter).Forget();
    });
    On("faq", [] { InquiryHelper::ConfirmOpenFAQ().Forget(); });
    On("review", [] { ReviewDialog::Show().Forget(); });
    On("gacha", [] {
      // Ask() gets a function that picks the view's event to wait for, here the click on its
      // button.
      CustomDialog<GachaConfirmDialogView>::Ask({}, [](auto& view) { return view.OnClickButton(); }).Forget();
    });
    On("tip", [] { ShowTip().Forget(); });
    On("plain", [] { OpenPlainDialog(1); });
    // Placed in the active scene, so the checker is added again with each click.
    On("mock", [] { Object::Create("mock", &Scenes::Active()).Add<Development::MockPrefabChecker>(); });
    On("memory", [] {
      using Memory = Development::NativeMemoryInfo;
      OverLayText::Show(Format("{0:N0} KiB / {1:N0} KiB", Memory::GetUseMemorySize(), Memory::GetFreeMemorySize()));
    });
    On("images", [] { Development::OutputUIInfo::Output(); });
    // Reaches the header through its interface, wherever it is in the loaded scenes. The buttons
    // work only once the header has been loaded further below.
    On("experience", [] { Events::Execute<IHeader>([](IHeader& bar) { bar.PlayUserExpGaugeUp(0, 400).Forget(); }); });
    On("crystals", [] { Events::Execute<IHeader>([](IHeader& bar) { bar.PlayGetCrystal(350, {}).Forget(); }); });
    On("help", [] { WebViewDialog::Show(Text("WEBVIEW_TITLE_HELP"), WebViewDetailConst::Help(), true).Forget(); });

    // Needs at least three icons below "shining", as the loop doesn't check the number.
    const auto shining = object->Root().Find("shining")->AllInChildren<RewardIconView>();
    for (int i = 0; i < 3; ++i) {
      shining[i]->Refresh(CommonItem{AppConst::Category::Character, 101, 1});
      // The added comparison is 1 only for the first icon: 0 + 1, 3 + 0 and 6 + 0.
      shining[i]->SetStillEffectObject(3 * i + (i == 0));  // rarities 1, 3 and 6: one for each effect
    }

    co_await Scenes::Load("Header")->done.First();  // needs the master tables
    // Both steps need the objects of the loaded header, so they come after the wait. The type is
    // set before Enter() runs.
    Events::Execute<IHeader>([](IHeader& bar) { bar.SetType(HeaderType::NonInteractive); });
    co_await Scenes::Find("Header")->GetInChildren<VelnorSubSceneBase>()->Enter();

    std::vector<RankingScrollItemData> ranking;
    // Covers the first three ranks, an ordinary one, one with four digits and 0. The other values
    // are the same in each row, so differences in the list come from the rank alone.
    for (int rank : {1, 2, 3, 4, 1200, 0})
      ranking.emplace_back(Server::Models::EventRankingObject{
          .UserId = rank, .Rank = rank, .Nickname = "ナギサ", .UserLevel = 14, .ProfileIconCategoryId = 1, .ProfileIconReferenceId = 101,
          .BattlePower = 2480, .TotalPoint = 86200});
    object->Root().Find("ranking")->Get<InfiniteScrollView>()->Refresh(std::move(ranking));
  }

 private:
  // Makes a new item for each call, so that one dialog can't change the sample of another. It has
  // one entry in Details and one in Bonuses, to fill both parts of the purchase dialogs.
  static ShopItemData SampleItem() {
    auto item = std::make_shared<Model::IShopItemData>();
    item->Name = "クリスタル 60個";
    item->Image = "pack_1";
    item->PriceCategoryId = AppConst::Category::Currency;
    item->PriceReferenceId = AppConst::CurrencyId::Cash;
    item->PriceItemCount = 120;
    item->Details = {{.CategoryId = 1, .ReferenceId = 3, .ItemCount = 60}};
    item->Bonuses = {{.CategoryId = 2, .ReferenceId = 1201001, .ItemCount = 1}};
    return {item, DateTime::Now()};
  }
  static Task<> ShowTip() {
    // The local variable keeps the overlay across the wait and lets go of it when the coroutine
    // ends. Without it the view wouldn't be held for the delay.
    const auto overlay = LoadingManager::CreateTipsTypeView();
    co_await UnscaledDelay(3);
  }
  // Shows how dialogs stack. The button of type Other opens one more without closing the present
  // one, so the titles count 1, 2, 3; the others close a dialog. The number is captured by value,
  // since the click comes after this function has returned.
  static void OpenPlainDialog(int number) {
    using namespace Orsik::Dialogs;
    Dialog::Open<DialogView>({.Title = std::to_string(number), .Body = Text("DIALOG_CACHE_CLEAR_MESSAGE")}, [=](DialogButton& button) {
      if (button.ButtonType == DialogButtonType::Other) OpenPlainDialog(number + 1);
      else Dialog::Close<DialogView>();
    });
  }
  // The view type has to be named in the call, as it can't be deduced from the parameter. This
  // also lets callers write the parameter as a plain list in braces. The dialog is closed after
  // the first click that OnClickModal() reports, and the task ends once the closing is done.
  template <class View>
  static Task<> ShowFor(typename View::Parameter parameter) {
    const auto dialog = co_await CustomDialog<View>::Open(std::move(parameter));
    co_await dialog->OnClickModal().First();
    co_await dialog->Close();
  }
  // Contains two break marks as plain characters: a backslash with n inside each repetition and a
  // slash with n at its end. Neither is a real line break, so the text also tests how a dialog
  // treats them. The 12 repetitions make it long enough to need scrolling or wrapping.
  inline static const std::string longText = [] {
    std::string text;
    for (int i = 0; i < 12; ++i) text += "雨上がりの路地で、だれかが笑っている。\\n水たまりに映るネオンが、ゆっくりとほどけていく。/n";
    return text;
  }();
  // Each entry is category, id and count. The counts run from 1 to 12000, to show short and long
  // numbers side by side.
  inline static const std::vector<CommonItem> rewards{{1, 1, 700}, {1, 2, 50}, {2, 1201001, 1}, {3, 101, 1}, {4, 101, 1},
                                                      {2, 601001, 12000}};
  // Takes a plain function pointer, so only lambdas without captures fit. The name must be that of
  // an object below the root that has a Button, because the result of the search is used
  // unchecked.
  void On(const char* button, void (*open)()) {
    object->Root().Find(button)->Get<Button>()->OnClick().Subscribe(open).AddTo(*this);
  }
};

}  // namespace Velnor
