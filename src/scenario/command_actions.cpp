/*
 * Carries out one script command on the views, the sounds or the system fade. PlayCommand() finds
 * the handler for the kind of command, and the handler switches on its Type. The returned task
 * tells when the command is done: some actions return the end of their tween, others start their
 * work and return Completed(), so that it runs alongside what follows. Types without a case do
 * nothing. Apart from Say(), the handlers are plain functions, so their errors are thrown during
 * the call and not through the task.
 */
#include "core/fade_manager.h"
#include "engine/base/color.h"
#include "media/sound_manager.h"
#include "scenario/adv_manager.h"

namespace Velnor {

using namespace ScriptCommandConst;

static Task<> Completed() { return Delay(0); }

static bool IsFadeIn(const std::string& fadeType) {
  // Accepts capitals only; a missing parameter is empty and throws as well. Still images use other
  // words, see ChangeStill().
  if (fadeType != "IN" && fadeType != "OUT") throw InvalidOperation("IN/OUT以外の文字列が[fade]パラメータに指定されています");
  return fadeType == "IN";
}

static Color ToColor(const std::string& colorCode) {
  const auto color = ReadColor(colorCode);
  if (!color) throw ArgumentError("指定されたカラーコードが間違っている可能性があります : " + colorCode);
  return *color;
}

Task<> AdvManager::PlayCommand(const ScriptCommand& command) {
  // The pointers below lead into `command`. Handlers that finish within the call can use them as
  // references; Say() waits for taps and therefore takes a copy.
  const auto* what = &command.what;
  if (auto* control = std::get_if<ScriptCommandControl>(what)) return PlayControlAction(*control);
  if (auto* message = std::get_if<ScriptCommandMessage>(what)) return PlayMessageAction(*message);
  if (auto* image = std::get_if<ScriptCommandImage>(what)) return PlayImageAction(*image);
  if (auto* sound = std::get_if<ScriptCommandSound>(what)) return PlaySoundAction(*sound);
  if (auto* effect = std::get_if<ScriptCommandScreenEffect>(what)) return PlayScreenEffectAction(*effect);
  if (auto* menu = std::get_if<ScriptCommandMenu>(what)) return PlayMenuAction(*menu);
  return Completed();  // the others are parsed, but have no effect
}

Task<> AdvManager::PlayControlAction(const ScriptCommandControl& command) {
  if (command.Type == ControllType::WAIT) return Delay(command.Time);
  // |= keeps the flag once it is set, whichever control command follows. Jumps and the other types
  // end here without effect.
  isFinish |= command.Type == ControllType::SCRIPT_END;
  return Completed();
}

// ---------------------------------------------------------------- messages

Task<> AdvManager::PlayMessageAction(const ScriptCommandMessage& command) {
  switch (command.Type) {
    case MessageType::MES: return Say(command);
    case MessageType::MES_CH_NAME:
    // Changes the text of the label, but not whether it is visible.
    case MessageType::MES_CH_EXTRA_NAME_ONLY: messageWindow->SetNameLabel(command.CharaName); break;
    case MessageType::MES_CH_NAME_SHOW: messageWindow->ShowNameLabel(); break;
    case MessageType::MES_CH_NAME_HIDE: messageWindow->HideNameLabel(); break;
    case MessageType::MES_CLEAR: messageWindow->Clear(); break;
    case MessageType::MES_ALL_WINDOW_SHOW: messageWindow->Show(); break;
    case MessageType::MES_ALL_WINDOW_HIDE: messageWindow->Hide(); break;
    case MessageType::MES_ALL_WINDOW_FADE:
      // Waits for the fade. Fading out leaves the window active but transparent, and the next
      // Show() makes it opaque again.
      return (IsFadeIn(command.FadeType) ? messageWindow->FadeIn(command.Time) : messageWindow->FadeOut(command.Time)).End();
    default: break;
  }
  return Completed();
}

// The first tap shows the whole text, the next one continues. Taps in the moment after the last letter has appeared are
// ignored, since they were probably meant to show the whole text.
Task<> AdvManager::Say(ScriptCommandMessage command) {
  // Checked before the window is touched, so a faulty line leaves the previous message in place.
  if (command.Text.empty()) throw InvalidOperation("missing text");
  if (command.CharaName.empty()) {
    // A line without a speaker would otherwise keep the name of the last one.
    messageWindow->HideNameLabel();
  } else {
    messageWindow->SetNameLabel(command.CharaName);
    messageWindow->ShowNameLabel();
  }
  messageWindow->Show();
  // Ends with the typewriter or with a tap, whichever comes first.
  co_await FirstOf(messageWindow->SetMessage(command.Text, command.DisplaySpeedRate).End(), tap.First());
  // After a tap the typewriter is still running; this brings it to its end.
  messageWindow->ShowAllMessage();
  co_await Delay(0.15f);
  // Shown just while a tap continues the script, so the icon doesn't appear during the typing or
  // the short delay.
  waitInputIcon->SetActive(true);
  co_await tap.First();
  waitInputIcon->SetActive(false);
}

// ---------------------------------------------------------------- images

Task<> AdvManager::PlayImageAction(const ScriptCommandImage& command) {
  switch (command.Type) {
    case ImageType::IMG_BG:
      // The image name takes precedence; the color code is read only without one. An image that
      // wasn't preloaded gives null and thus a black background.
      if (command.BackgroundName.empty()) backgroundView->SetBackgroundColor(command.ColorCode);
      else backgroundView->SetBackgroundSprite(advResources->GetBackground(command.BackgroundName));
      break;
    case ImageType::IMG_BG_SHOW: backgroundView->ShowBackground(); break;
    case ImageType::IMG_BG_HIDE: backgroundView->HideBackground(); break;
    // Fades the color over the whole scene, not just the background, and doesn't wait for it. A
    // script that should pause meanwhile needs a WAIT of the same length.
    case ImageType::IMG_BG_FADE: {
      const Color color = ToColor(command.ColorCode);
      if (IsFadeIn(command.FadeType)) effectView->FadeIn(color, Ease::OutQuint, command.Time);
      else effectView->FadeOut(color, Ease::OutQuint, command.Time);
      break;
    }
    case ImageType::IMG_CH: PlaceCharacter(command); break;
    case ImageType::IMG_CH_FADE: {
      // Creates the view if this character hasn't appeared yet.
      const auto character = characterController->GetCharacterView(command.CharaName);
      IsFadeIn(command.FadeType) ? character->FadeIn(command.Time) : character->FadeOut(command.Time);
      break;
    }
    // Hides all characters, even if the command names one.
    case ImageType::IMG_CH_HIDE: characterController->AllHide(); break;
    case ImageType::IMG_STILL: return ChangeStill(command);
    case ImageType::IMG_STILL_SHOW: stillPhotoView->Show(); break;
    case ImageType::IMG_STILL_HIDE: stillPhotoView->Hide(); break;
    default: break;
  }
  return Completed();
}

void AdvManager::PlaceCharacter(const ScriptCommandImage& command) {
  const auto character = characterController->GetCharacterView(command.CharaName);
  // The character's name serves as the key of its view and as the name of its image. With "ch01"
  // and the file "smile", the face is the image "ch01_smile".
  character->SetCharacterSprite(advResources->GetBackground(command.CharaName));
  // Without a file name the current face stays. A face that wasn't preloaded gives null, which
  // uncovers the one in the character's image.
  if (!command.FileName.empty()) character->SetFace(advResources->GetBackground(command.CharaName + "_" + command.FileName));
  // Has to precede FadeIn(), which activates the object: MoveTo() recognizes new characters by
  // their being inactive. Their slide takes 0.18, the same time as the fade below.
  if (command.SetPosition) character->MoveTo(*command.SetPosition, command.Time);
  character->FadeIn(0.18f);
}

Task<> AdvManager::ChangeStill(const ScriptCommandImage& command) {
  const auto still = advResources->GetBackground(command.StillPhotoName);
  // Both transitions hold up the script until the new image is complete. An empty value or
  // "default" swaps the image at once, and other words throw before the still changes.
  if (command.FadeType == "fade") return stillPhotoView->SetStillPhotoFade(still, command.Time).End();
  if (command.FadeType == "cross") return stillPhotoView->SetStillPhotoCross(still, command.Time).End();
  if (!command.FadeType.empty() && command.FadeType != "default")
    throw InvalidOperation("想定しない文字列が[fade]パラメータに指定されています");
  stillPhotoView->SetStillPhoto(still);
  return Completed();
}

// ---------------------------------------------------------------- sounds

Task<> AdvManager::PlaySoundAction(const ScriptCommandSound& command) {
  const auto bgm = SoundManager::Instance()->BGM;
  const auto se = SoundManager::Instance()->SE;
  // "All" stands for the three targets below. The names are tested one by one, so a command can
  // list several; with an empty list nothing happens.
  const auto isTarget = [&](const char* name) { return command.IsTarget("All") || command.IsTarget(name); };
  switch (command.Type) {
    case SoundType::SOUND_PLAY_BGM:
      // Set before playing, so that the sound starts with the new scale. Without a volume the
      // current scale stays.
      if (command.Volume > 0) bgm->ChangeVolumeScale(command.Volume);
      bgm->Play(command.CueName, {command.FadeInTime, command.FadeOutTime});
      break;
    case SoundType::SOUND_PLAY_SE:
      // Single and looped sound effects have separate volume scales: Normal for these, Fade for
      // the loops.
      if (command.Volume > 0) se->ChangeVolumeScaleNormal(command.Volume);
      se->Play(command.CueName);
      break;
    case SoundType::SOUND_PLAY_LOOP_SE:
      if (command.Volume > 0) se->ChangeVolumeScaleFade(command.Volume);
      se->PlayFade(command.CueName, command.FadeInTime, command.FadeOutTime);
      break;
    case SoundType::SOUND_STOP:
      if (isTarget("BGM")) bgm->Stop(command.FadeOutTime);
      // Stops single sounds without a fade; loops have their own call, which takes the fade-out
      // time.
      if (isTarget("SE")) se->Stop();
      if (isTarget("LoopSE")) se->StopFade(command.FadeOutTime);
      break;
    case SoundType::SOUND_STOP_BGM: bgm->Stop(command.FadeOutTime); break;
    // A cue name limits the stop to that sound.
    case SoundType::SOUND_STOP_SE: command.CueName.empty() ? se->Stop() : se->Stop(command.CueName); break;
    case SoundType::SOUND_STOP_LOOP_SE: se->StopFade(command.FadeOutTime); break;
    case SoundType::SOUND_CHANGE_VOLUME:
      // Passes 0 on as well, unlike the play commands, so a script can turn a target down
      // completely.
      if (isTarget("BGM")) bgm->ChangeVolumeScale(command.Volume, command.FadeTime);
      if (isTarget("SE")) se->ChangeVolumeScaleNormal(command.Volume, command.FadeTime);
      if (isTarget("LoopSE")) se->ChangeVolumeScaleFade(command.Volume, command.FadeTime);
      break;
    default: break;
  }
  return Completed();
}

// ---------------------------------------------------------------- screen effects and menu

Task<> AdvManager::PlayScreenEffectAction(const ScriptCommandScreenEffect& command) {
  switch (command.Type) {
    case ScreenEffectType::SCREEN_STILL_FADE: {
      const Color color = ToColor(command.ColorCode);
      // Covers or uncovers the still images with a color and waits for the end, in contrast to
      // IMG_BG_FADE.
      return (IsFadeIn(command.FadeType) ? stillPhotoView->FadeIn(command.Time, color)
                                         : stillPhotoView->FadeOut(command.Time, color))
          .End();
    }
    case ScreenEffectType::SCREEN_STILL_SHAKE:
      return stillPhotoView->Shake(command.Time, command.Power, command.Vibrato, command.Randomness).End();
    // Treated like a system fade, so it needs IN or OUT too.
    case ScreenEffectType::SCREEN_FADE_END:
    case ScreenEffectType::SCREEN_SYSTEM_FADE: {
      // This cover belongs to the FadeManager and not to the views of the scene.
      const auto cover = FadeManager::Instance();
      return (IsFadeIn(command.FadeType) ? cover->FadeIn(command.Time) : cover->FadeOut(command.Time)).End();
    }
    default: return Completed();
  }
}

Task<> AdvManager::PlayMenuAction(const ScriptCommandMenu& command) {
  switch (command.Type) {
    case MenuType::MENU_FADE:
      // A menu that was faded out comes back with IN: MENU_SHOW activates the object, but doesn't
      // change its alpha.
      return (IsFadeIn(command.FadeType) ? menuView->FadeIn(command.Time) : menuView->FadeOut(command.Time)).End();
    case MenuType::MENU_SHOW: menuView->Show(); break;
    case MenuType::MENU_HIDE: menuView->Hide(); break;
    default: break;
  }
  return Completed();
}

}  // namespace Velnor
