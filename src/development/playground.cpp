/*
 * Loads two sound sheets, fills the list and connects the controls; from then on everything runs
 * from their events. The greeting is a coroutine that lasts from the click until its dialog has
 * closed.
 */
#include "development/playground.h"

#include <numeric>

#include "engine/scene/template.h"

namespace Velnor {

void Playground::OnStart() {
  for (const std::string name : {"BGM/internal_bgm_title", "SE/internal_se"}) {
    // "SE/internal_se" gives the sheet "internal_se" and the file ".../Sound/SE/internal_se"; only
    // names that start with BGM get an .awb file too.
    const std::string sheet = name.substr(name.find('/') + 1), file = contentFolder + "/Sound/" + name;
    sheets.push_back(Sound::ReadSheet(sheet, file + ".acb", name.starts_with("BGM") ? file + ".awb" : ""));
    Sound::AddSheet(sheets.back());
  }
  music.isLoop = true;
  std::vector<int> numbers(1000);
  std::iota(numbers.begin(), numbers.end(), 1);
  list->Refresh(numbers);
  volume->Value().Subscribe([this](float value) {
    Sound::SetCategoryVolume(0, value);
    counter->text = std::to_string(ToInt(value * 100)) + "%";
  }).AddTo(*this);
  greetButton->OnClick().Subscribe([this] { Greet().Forget(); }).AddTo(*this);
  musicButton->OnClick()
      .Subscribe([this] { music.IsPlaying() ? music.Stop() : void(music.Play("internal_bgm_title", "internal_bgm_title")); })
      .AddTo(*this);
}

Task<> Playground::Greet() {
  effects.Play("internal_se", "se_ok");
  message->text = "こんばんは、" + (nameField->Text()->empty() ? "だれか" : *nameField->Text()) + "さん。";
  const auto group = dialog->object->Get<CanvasGroup>();
  // Blocks the close button during the opening animation, because a click before the wait below
  // would be missed.
  group->isInteractable = false;
  dialog->object->SetActive(true);
  co_await dialog->Play("dialog_open");
  group->isInteractable = true;
  co_await closeButton->OnClick().First();
  co_await dialog->Play("dialog_close");
  dialog->object->SetActive(false);
}

}  // namespace Velnor
