/*
 * Declares the dialog that offers a defeated player a choice between continuing and retiring. The
 * caller passes the parameters on opening and then waits for one of the two click streams.
 */
#pragma once
#include "dialog/dialog.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle {

struct ContinueDialogParametor {
  Size DialogSize = Size::Medium;
  std::string Title, Message, AlertMessage;  // empty: hidden
  std::string NegativeButtonText, PositiveButtonText;
  // Crystals and rubies added together, for display only.
  int CurrentRubyAndCrystal = 0;
  std::string Character;  // icon name of the defeated character
};

// Dialog after a defeat: continue or retire.
class ContinueDialogView final : public VelnorDialogViewBase<ContinueDialogParametor> {
 public:
  Stream<> OnClickNegativeButton() const { return negativeButton->OnClick(); }
  Stream<> OnClickPositiveButton() const { return positiveButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, ContinueDialogView, dialogRect, titleText, message, alertMessage, rubyAndCrystalText, negativeButton,
            positiveButton, person);

 protected:
  void SetParameters(const ContinueDialogParametor& parameter) override;
  // The back key must not close the dialog, because its caller waits for a click on one of the
  // buttons.
  bool ValidateAndroidBack() const override { return false; }

 private:
  Ref<Object> dialogRect;
  Ref<Label> titleText, message, alertMessage, rubyAndCrystalText;
  Ref<VelnorButton> negativeButton, positiveButton;
  Ref<Image> person;
  Subscription imageLoad;
};

}  // namespace Velnor::Battle
