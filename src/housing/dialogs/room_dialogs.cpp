/*
 * Runs the dialogs that act on the room as a whole: storing furniture or residents by category,
 * switching rooms, extending the house and renaming it. In each, a view turns its buttons into one
 * stream of answers, and a coroutine awaits an answer and passes it to the model. The coroutines
 * return true only after the model reports success. The room is redrawn before that, except after
 * renaming, which changes no furniture.
 */
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "dialog/common_dialog.h"
#include "housing/dialogs/dialogs.h"
#include "housing/dialogs/widgets.h"
#include "media/sound_manager.h"
#include "startup/start_up_dialogs.h"
#include "ui/overlay_text.h"

namespace Velnor::Vuvo2 {

// ---------------------------------------------------------------- storing by category

struct VuvoStoreDialogParameter {};
class VuvoStoreDialogView : public VelnorDialogViewBase<VuvoStoreDialogParameter> {
 public:
  LAYOUT_OF(CustomDialogViewBase, VuvoStoreDialogView, checkBoxes, storeButton, cancelButton);
  Stream<std::vector<SubCategory>> OnAnswer() const {  // empty: canceled
    // The two streams cannot be confused: with nothing ticked the store button has a refusal and
    // sends no answer, so an empty list comes only from canceling.
    return Merge(storeButton->OnDecide().Select([this](auto&) { return Ticked(); }),
                 Merge(cancelButton->OnClick(), OnClickModal()).As(std::vector<SubCategory>()));
  }
  void OnStart() override {
    VelnorDialogViewBase::OnStart();
    // Each tick or untick checks again whether the store button may be used.
    for (auto& box : checkBoxes) box->IsOn().Subscribe([this] { ShowRefusal(); }).AddTo(*this);
  }

 protected:
  void SetParameters(const VuvoStoreDialogParameter&) override {
    for (std::size_t i = 0; i < checkBoxes.size(); ++i) {
      // Clears ticks left from an earlier use, so that nothing is stored that the player did not
      // choose this time.
      checkBoxes[i]->Set(false);
      checkBoxes[i]->object->GetInChildren<Label>()->text =
          categories[i] == SubCategory::Character ? Text("VUVO_STORE_CHARACTER")
                                                  : TextManager::Format("VUVO_STORE_CATEGORY", Text(KeyOf(categories[i])));
    }
    // Called directly as well, so that the button starts out refusing even if clearing the boxes
    // changed none of them.
    ShowRefusal();
  }

 private:
  // Matched to the check boxes by position, for the labels as well as for the answer. The layout
  // must list its boxes in this order and have no more of them than there are categories.
  static constexpr SubCategory categories[] = {
      SubCategory::Floor, SubCategory::Wall, SubCategory::Ceiling, SubCategory::Outdoors, SubCategory::Character};
  std::vector<SubCategory> Ticked() const {
    std::vector<SubCategory> ticked;
    for (std::size_t i = 0; i < checkBoxes.size(); ++i)
      if (*checkBoxes[i]->IsOn()) ticked.push_back(categories[i]);
    return ticked;
  }
  void ShowRefusal() { storeButton->SetRefusal(Ticked().empty() ? Text("VUVO_STORE_ERROR_NOCATEGORY") : ""); }

  std::vector<Ref<VelnorRadioButton>> checkBoxes;
  Ref<DecideButton> storeButton;
  Ref<VelnorButton> cancelButton;
};

Task<bool> ShowVuvoRestoreDialog(Ref<VuvoModel> model) {
  const auto chosen = co_await CustomDialog<VuvoStoreDialogView>::Ask({}, [](auto& view) { return view.OnAnswer(); });
  // An empty choice ends here without a request. If the model fails to store, the room is not
  // redrawn and the caller gets false.
  if (chosen.empty() || !co_await model->StoreAll(chosen)) co_return false;
  model->ReDraw();
  PlaySE(SEType::SeAgtRemove);
  co_return true;
}

// ---------------------------------------------------------------- change of room

struct RoomRowData {
  VuvoHousingCatalog::Info Room;
  bool IsCurrent = false;
};
class VuvoChangeDialogView : public ClosableDialogViewBase<VuvoHousingCatalog> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VuvoChangeDialogView, rooms);
  // Layout numbers have to differ from 0 for this to work, since 0 stands for closing.
  Stream<int> OnAnswer() const { return Merge(change, OnClickClose().As(0)); }  // layout number; 0: closed
  // Called by the ChangeButton in each row, because the rows are created by the scroll view and
  // the dialog holds no reference to them.
  void Choose(int id) { change.Send(id); }

 protected:
  void SetParameters(const VuvoHousingCatalog& catalog) override {
    std::vector<RoomRowData> rows;
    // The current room is listed too, and is marked by comparing its ID with the catalog's.
    for (auto& room : catalog.InfoList) rows.push_back({room, room.ID == catalog.CurrentID});
    rooms->Refresh(std::move(rows));
  }

 private:
  Ref<InfiniteScrollView> rooms;
  Subject<int> change{this};
};
class ChangeButton : public TypedViewBase<RoomRowData> {
 public:
  LAYOUT_OF(ViewBase, ChangeButton, VuvoName, current);
  void Refresh(const RoomRowData& data) override {
    id = data.Room.ID;
    object->name = "room" + std::to_string(id);  // for test scripts
    VuvoName->text = data.Room.Name;
    for (auto& mark : current) mark->SetActive(data.IsCurrent);
  }
  void OnStart() override {
    TypedViewBase::OnStart();
    // The id is read when the button is clicked, so the row sends the room of its latest Refresh.
    // The dialog is found through the parents, so the row works only inside a
    // VuvoChangeDialogView.
    object->Get<VelnorButton>()->OnClick().Subscribe([this] { object->GetInParents<VuvoChangeDialogView>()->Choose(id); }).AddTo(*this);
  }

 private:
  Ref<Label> VuvoName;
  std::vector<Ref<Object>> current;
  int id = 0;
};

Task<bool> ShowVuvoChangeDialog(Ref<VuvoModel> model) {
  const int room = co_await CustomDialog<VuvoChangeDialogView>::Ask(model->UserData.Catalog(), [](auto& view) { return view.OnAnswer(); });
  // A room number of 0 stops before the request; otherwise the room is redrawn only if the model
  // has switched.
  if (!room || !co_await model->ChangeLayout(room)) co_return false;
  model->ReDraw();
  co_return true;
}

// ---------------------------------------------------------------- extension

class VuvoSize : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, VuvoSize, size, icon, images);
  void Show(int number) {
    size->text = TextManager::Format("VUVO_EXTEND_SIZE", number);
    // Sizes count from 1 and images from 0, so size 3 uses images[2]. A size without an image
    // makes at() throw.
    icon->sprite = images.at(number - 1);
  }

 private:
  Ref<Label> size;
  Ref<Image> icon;
  std::vector<std::shared_ptr<const Sprite>> images;
};

class VuvoExtendDialogView : public ClosableDialogViewBase<NextVuvoExtend> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VuvoExtendDialogView, before, after, needLevel, needCurrency, extendButton);
  Stream<bool> OnAnswer() const { return Merge(extendButton->OnDecide().As(true), OnClickClose().As(false)); }

 protected:
  void SetParameters(const NextVuvoExtend& next) override {
    before->Show(next.NowExtension);
    after->Show(next.NowExtension + 1);
    // Called for the color only: it shows whether the level suffices, and the next line replaces
    // the plain number with a full text.
    ShowNumber(*needLevel, next.NeedLevel, next.SatisfiedLevel());
    needLevel->text = TextManager::Format("VUVO_EXTEND_NEED_LEVEL", next.NeedLevel);
    ShowNumber(*needCurrency, next.NeedCurrency, next.SatisfiedCurrency());
    // The first reason that applies is shown. The limit comes first, since coins and level do not
    // matter without a next size; a player who lacks both coins and level is told about the coins.
    extendButton->SetRefusal(!next.HasNext              ? Text("VUVO_EXTEND_ERROR_LIMIT")
                             : !next.SatisfiedCurrency() ? Text("COMMON_LACK_COIN")
                             : !next.SatisfiedLevel()    ? Text("VUVO_EXTEND_ERROR_LACK_LEVEL")
                                                         : "");
  }

 private:
  Ref<VuvoSize> before, after;
  Ref<Label> needLevel, needCurrency;
  Ref<DecideButton> extendButton;
};

class VuvoExtendResultDialogView : public ClosableDialogViewBase<NextVuvoExtend> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VuvoExtendResultDialogView, before, after);

 protected:
  // Receives the same data as the previous dialog, taken before the extension, so the new size is
  // again NowExtension + 1.
  void SetParameters(const NextVuvoExtend& next) override {
    before->Show(next.NowExtension);
    after->Show(next.NowExtension + 1);
  }

 private:
  Ref<VuvoSize> before, after;
};

// Returns true if the player agrees to the extension. It sends no request itself.
static Task<bool> ConfirmExtension() {
  return CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(
      Text("VUVO_EXTEND_CONFIRM_DIALOG_TITLE"), Text("VUVO_EXTEND_CONFIRM_DIALOG_BODY"),
      {.PositiveText = Text("VUVO_EXTEND_CONFIRM_DIALOG_OK"), .NegativeText = Text("VUVO_EXTEND_CONFIRM_DIALOG_CANCEL")}));
}

Task<bool> ShowVuvoExtendDialog(Ref<VuvoModel> model) {
  // Taken once, before the request: afterwards the model may already describe the following
  // extension, and the result dialog would show the wrong pair of sizes.
  const NextVuvoExtend next = model->UserData.CreateNextExtend();
  {
    const auto dialog = co_await CustomDialog<VuvoExtendDialogView>::Open(next);
    bool isWanted;
    // Declining the confirmation leads back to the open dialog, where the player can press the
    // button again or close it. The loop ends with true after a confirmed wish and with false
    // after closing.
    do isWanted = co_await dialog->OnAnswer().First();
    while (isWanted && !co_await ConfirmExtension());
    // The assignment is intended: a failed request turns isWanted to false, so that the function
    // closes the dialog and returns false just as if the player had closed it.
    if (isWanted && (isWanted = co_await model->Extend())) {
      model->ReDraw();
      PlaySE(SEType::SeAgtFurniture);
      PlaySE(SEType::SeCmEvtPos);
    }
    // Runs on both paths, and before the result dialog opens, so that the two are not shown
    // together.
    co_await dialog->Close();
    if (!isWanted) co_return false;
  }
  co_await CustomDialog<VuvoExtendResultDialogView>::Show(next);
  co_return true;
}

// ---------------------------------------------------------------- renaming

static std::string FindNameError(const std::string& now, const std::string& next) {
  // An unchanged name is reported first, so if the current name is empty, an empty input counts as
  // unchanged. An empty result means that the name can be sent.
  return next == now ? Text("VUVO_NAME_NOCHANGE") : next.empty() ? Text("VUVO_NAME_INPUT_NUM_ERROR") : "";
}

// Stays open until the server accepts a new name or the player cancels.
Task<bool> OpenRenameDialog(Ref<VuvoModel> model) {
  // Kept as it was on opening, both to prefill the input and to recognize an unchanged name.
  const std::string now = model->UserData.Catalog().CurrentName();
  const auto dialog = co_await CustomDialog<InputNameDialogView>::Open(
      {.Title = Text("DIALOG_INPUT_NAME_VUVO"),
       .Message = Text("DIALOG_INPUT_NAME_DESCRIPTION_VUVO"),
       .InputCharacterLimit = Constants::GetInt("MAX_VUVO_NAME_TEXT_COUNT"),
       .EnteredText = now,
       .OkButtonText = Text("COMMON_BUTTON_CHANGE"),
       .Cancelable = true,
       .UseMoral = true,
       .IsSceneChange = false});
  bool hasChanged = false;
  // Each pass handles one click. Cancel ends the loop with hasChanged still false; OK leads to the
  // checks below. After a success the first condition ends the loop without waiting for another
  // click.
  while (!hasChanged && co_await Merge(dialog->OnClickOkButton().As(true), dialog->OnClickCancelButton().As(false)).First()) {
    const std::string next = dialog->InputNameText();
    // Names that are unchanged or empty are refused here, without a request. The dialog keeps its
    // input, so the player can correct it.
    if (const auto reason = FindNameError(now, next); !reason.empty()) OverLayText::Show(reason);
    else hasChanged = co_await model->Rename(next);
  }
  co_await dialog->Close();
  co_return hasChanged;
}

}  // namespace Velnor::Vuvo2
