/*
 * Fills the gacha dialogs and passes on their clicks; spending tickets or drawing is left to
 * whoever listens.
 */
#include "gacha/gacha_dialogs.h"

#include "common/asset_catalog_utility.h"
#include "common/constants.h"
#include "common/text_manager.h"
#include "datastore/owned.h"
#include "ui/reward.h"

namespace Velnor {

void UseGachaItemConfirmDialogView::SetParameters(const UseGachaItemConfirmDialogParameter& parameter) {
  // Read once, so that both balance labels agree: 12 tickets at a cost of 10 show 12 and 2.
  const int count = Model::CountOwned(AppConst::Category::Item, parameter.ItemId);
  title->text = parameter.Title;
  message->text = TextManager::Format("GACHA_TICKET_DIALOG_MESSAGE", parameter.Cost);
  itemIcon->SetItemIcon(parameter.ItemId);
  itemName->text = RewardUtility::MakeDispItemName(AppConst::Category::Item, parameter.ItemId);
  currentCount->text = std::to_string(count);
  afterCount->text = std::to_string(count - parameter.Cost);
}

void GachaConfirmDialogView::OnStart() {
  CustomDialogViewBase::OnStart();
  // The button is captured by copy, since the loop variable is gone by the time of a click.
  for (auto& button : object->AllInChildren<DialogButton>())
    button->object->Get<Button>()->OnClick().Subscribe([=, this] { click.Send(button); }).AddTo(*this);
}

void GachaDetailWebViewDialogView::OnStart() {
  WebDialogViewBase::OnStart();
  tabs->OnClickTab().Subscribe([this](int index) { SetTab(index); }).AddTo(*this);
}

void GachaDetailWebViewDialogView::SetParameters(const GachaDetailWebViewDialogParameter& parameter) {
  // Stored before SetTab(), which takes its URL from here, on later tab clicks too.
  pages = parameter;
  title->text = parameter.Title;
  SetTab(0);
}

void GachaDetailWebViewDialogView::SetTab(int index) {
  tabs->Select(index);
  // Index 0 is the details page; other indexes show the notes.
  ShowPage({.Url = AssetCatalogUtility::RuntimeUrl + "/Webview" + (index == 0 ? pages.GachaDetailUrl : pages.NotesUrl), .IsModal = false});
}

}  // namespace Velnor
