/*
 * Ties screen components to the event bus: each handler is added after the base hook has run at
 * creation or start, and removed again at destruction.
 */
#include "framework/vorbex_base.h"

#include "engine/base/type_name.h"
#include "framework/events.h"

namespace Orsik {

void ViewBase::OnStart() {
  VorbexBase::OnStart();
  Events::AddHandler(*this);
}
void ViewBase::OnDestroy() {
  VorbexBase::OnDestroy();
  Events::RemoveHandler(*this);
}

void PresenterBase::OnCreate() {
  VorbexBase::OnCreate();
  Events::AddHandler(*this);
  isRegistered = true;
}
void PresenterBase::OnStart() {
  VorbexBase::OnStart();
  hasFailed = true;  // stays set if Initialize() throws
  Initialize();
  hasFailed = false;
  isInitialized = true;
}
void PresenterBase::OnDestroy() {
  // A presenter whose OnCreate() never ran has no handler to remove, and gets no warning.
  if (isRegistered) {
    const std::string name = TypeName(*this);
    if (!IsInitialized()) {
      LogWarning("初期化が完了せずに" + name + "が破棄されました。" + name + ".Initialize()の実装に問題がある可能性があります。\n"
                 "この警告は初期化処理の途中にエディタを停止させた場合にも表示されます。");
    }
    Events::RemoveHandler(*this);
  }
  VorbexBase::OnDestroy();
}

}  // namespace Orsik
