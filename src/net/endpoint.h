#pragma once

namespace Server {

struct ApiModel {};  // stands for a request or a reply that carries nothing

// One call of the server: where it goes, what it sends and what comes back.
template <class Request, class Response>
struct Endpoint {
  const char* path;
};

// A call that is answered by a file.
struct Download {
  const char* path;
};

}  // namespace Server
