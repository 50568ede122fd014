/*
 * Accepts connections on a free local port and answers each request with the text its handler
 * returns. The network work runs on one thread inside io_.run(), where each accepted connection
 * gets a Client that reads until the request is complete, calls the handler and writes the reply.
 * The static functions build or take apart such texts for handlers.
 */
#pragma once
#define ASIO_STANDALONE
#include <asio.hpp>
#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "engine/Base.h"
#include "TovakCoreLib/base/Format.h"

namespace engine {

// Local web server for tests, which define its valid or faulty responses.
class TestServer {
 public:
  struct Response {
    std::string text;
    bool closesConnection = true;  // if false, waits until the client disconnects
  };
  // Receives the whole request, on the server's thread.
  using Handler = std::function<Response(const std::string& request)>;

  explicit TestServer(Handler handler) : handler_(std::move(handler)) { next(); }
  // stop() makes run() return even with work pending; joining before the members are destroyed
  // keeps the thread from using them afterwards.
  ~TestServer() {
    io_.stop();
    thread_.join();
  }
  Text url(std::string_view path) const {
    return format("http://127.0.0.1:{0}/{1}", acceptor_.local_endpoint().port(), path);
  }

  static std::string pathOf(const std::string& request) {
    auto start = request.find('/') + 1;
    return request.substr(start, request.find(' ', start) - start);
  }
  static std::string ok(std::string_view body) {
    return format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\n\r\n{1}", body.size(), body);
  }
  // Returns the file, or the requested part of it.
  static std::string file(const std::string& request, std::string_view content) {
    if (request.starts_with("HEAD"))
      return format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\nAccept-Ranges: bytes\r\n\r\n", content.size());
    auto range = request.find("Range: bytes=");
    if (range == request.npos) return ok(content);
    size_t first = 0, last = 0;
    sscanf(request.c_str() + range, "Range: bytes=%zu-%zu", &first, &last);
    // For 6-10 of ten bytes, the last position becomes 9 and the length 4. The content must have
    // at least one byte here.
    last = std::min(last, content.size() - 1);
    return format("HTTP/1.1 206 Partial\r\nContent-Range: bytes {0}-{1}/{2}\r\nContent-Length: {3}\r\n\r\n{4}", first,
                  last, content.size(), last - first + 1, content.substr(first, last - first + 1));
  }

 private:
  // The pending operations hold shared pointers to the client; once none is left, it is destroyed
  // and its socket closes.
  struct Client : std::enable_shared_from_this<Client> {
    Client(asio::ip::tcp::socket s, const Handler& h) : socket(std::move(s)), handler(h) {}
    // Reads the whole request, responds, and closes the connection unless Response::closesConnection is false.
    void read() {
      socket.async_read_some(asio::buffer(chunk), [self = shared_from_this()](auto failure, size_t count) {
        if (failure) return;
        self->request.append(self->chunk, count);
        self->answer();
      });
    }
    void answer() {
      auto end = request.find("\r\n\r\n");
      auto length = request.find("Content-Length: ");
      size_t body = length == request.npos ? 0 : std::stoul(request.substr(length + 16));
      // A read may return only part of a request, so reading goes on until the blank line and the
      // announced body have arrived.
      if (end == request.npos || request.size() < end + 4 + body) return read();
      // The reply is a member because its text must outlive the asynchronous write.
      reply = handler(request);
      asio::async_write(socket, asio::buffer(reply.text), [self = shared_from_this()](auto, size_t) {
        if (!self->reply.closesConnection) return self->read();
        std::error_code ignored;
        self->socket.shutdown(asio::ip::tcp::socket::shutdown_both, ignored);
      });
    }
    asio::ip::tcp::socket socket;
    const Handler& handler;
    char chunk[4096];
    std::string request;
    Response reply;
  };

  void next() {
    acceptor_.async_accept([this](auto failure, asio::ip::tcp::socket socket) {
      if (failure) return;
      std::make_shared<Client>(std::move(socket), handler_)->read();
      next();
    });
  }
  Handler handler_;
  asio::io_context io_;
  asio::ip::tcp::acceptor acceptor_{io_, {asio::ip::address_v4::loopback(), 0}};
  // Declared last because the thread uses io_ at once. The work guard keeps run() from returning
  // before the constructor has called next().
  std::thread thread_{[this] {
    auto work = asio::make_work_guard(io_);
    io_.run();
  }};
};

}  // namespace engine
