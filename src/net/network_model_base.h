#pragma once
#include "core/scene_name.h"
#include "core/velnor.h"
#include "engine/core/clock.h"
#include "net/endpoint.h"

namespace Velnor {

// A row of the error messages, ready to be shown.
struct ApiErrorNotice {
  std::string Title, Message, DialogSize, ActionType;
  static std::optional<ApiErrorNotice> Find(int errorCode);  // the downloaded ones first, then those that ship with the game
};

// What a player sees of a call. Tests put their own here.
struct CallStage {
  std::function<std::shared_ptr<void>(bool isNowLoading)> cover;  // the screen, as long as it is held
  std::function<Task<bool>(ApiErrorNotice)> ask;                 // whether the player presses the button that tries again
  std::function<void(SceneName)> changeScene;
};
extern CallStage callStage;

// The answer of a successful call, or nothing that a screen should use: by then the player has been told.
//   if (const auto reply = co_await CallApi(Server::Home::HomeGetHomeInfoPost)) counts.Set(reply->NoticeCount);
template <class T>
struct ApiReply : Server::ApiResponse<T> {
  bool isSuccess = false;
  explicit operator bool() const { return isSuccess; }
  const T* operator->() const { return &*this->Data; }
};

// The base of every model that talks to the server.
class NetworkModelBase : public Orsik::ModelBase {
 public:
  enum class ReactionType { None, MoveTitle, MoveHome, Retry, MoveAdvent };

 protected:
  // Covers the screen, tries again what may work a moment later, and tells the player of what doesn't.
  template <class Request, class Response>
  Task<ApiReply<Response>> CallApi(Request request, Server::Endpoint<Request, Response> call, bool isNowLoading = true) {
    for (;;) {
      ApiReply<Response> reply;
      {
        const auto cover = callStage.cover(isNowLoading);
        for (int retries = 3;; --retries) {
          static_cast<Server::ApiResponse<Response>&>(reply) = co_await call(request);
          if (!retries || !MayWorkLater(reply)) break;
          co_await UnscaledDelay(0.1f);
        }
      }
      const auto [reaction, isSuccess] = co_await Finish(reply);
      reply.isSuccess = isSuccess;
      if (reaction != ReactionType::Retry) co_return reply;
    }
  }
  template <class Response>
  Task<ApiReply<Response>> CallApi(Server::Endpoint<Server::ApiModel, Response> call, bool isNowLoading = true) {
    return CallApi(Server::ApiModel(), call, isNowLoading);
  }

  // What follows, and whether the screen may use the reply. A model that answers some result codes itself names them in
  // ignoreResultCodes, and passes on only the others.
  using Checked = std::pair<ReactionType, bool>;
  virtual Task<Checked> CheckResponse(Server::ApiResponse<> response);
  virtual Task<ReactionType> ShowApiErrorDialog(ApiErrorNotice message);
  Task<ReactionType> ShowApiErrorDialog(int errorCode);
  static void React(ReactionType reaction);  // a change of the screen, if that follows

  std::vector<int> ignoreResultCodes;

 private:
  static bool MayWorkLater(const Server::ApiResponse<>& response);
  Task<Checked> Finish(Server::ApiResponse<> response);
};

}  // namespace Velnor
