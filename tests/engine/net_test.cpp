/*
 * Runs a real HTTP server on a free local port in a thread of its own and sends it requests
 * through the engine's client. The constructor sets up the routes and waits until the server
 * listens; a test then calls Start to make the app and Wait to step it until an answer is there.
 * The checks cover answers, failures, redirections, size limits, cancelling and stepped runs. The
 * coding of URL text is tested without server or app.
 */
#include <gmock/gmock.h>
#include <httplib.h>

#include <thread>

#include "engine/net/http.h"
#include "test_folder.h"

namespace lumo {

using namespace std::chrono_literals;

class HttpTest : public testing::Test {
 protected:
  HttpTest() {
    server_.Get("/hello", [](auto&, auto& answer) {
      answer.set_header("X-Pet", " cat ");
      answer.set_content("hi", "text/plain");
    });
    server_.Get("/missing", [](auto&, auto& answer) { answer.status = 404, answer.set_content("why", "text/plain"); });
    server_.Get("/broken", [](auto&, auto& answer) { answer.status = 500, answer.set_content("oh", "text/plain"); });
    server_.Get("/moved", [](auto&, auto& answer) { answer.set_redirect("/hello"); });
    server_.Get("/slow", [](auto&, auto& answer) {
      std::this_thread::sleep_for(700ms), answer.set_content("late", "text/plain");
    });
    server_.Get("/large", [](auto&, auto& answer) {  // as text it travels packed
      answer.set_content(std::string(3 << 20, 'a'), "text/plain");
    });
    server_.Get("/large.png", [](auto&, auto& answer) { answer.set_content(std::string(3 << 20, 'a'), "image/png"); });
    server_.Get("/who", [](auto& request, auto& answer) {
      answer.set_content(request.get_header_value("X-Device-Id"), "text/plain");
    });
    // The path after "/who/" names the host to go on to: "/who/localhost" leads to "/who" on
    // localhost at the same port. So one server can play two, told apart by the host name alone.
    server_.Get("/who/.*", [this](auto& request, auto& answer) {
      answer.set_redirect("http://" + request.path.substr(5) + ":" + std::to_string(port_) + "/who");
    });
    server_.Post("/to/.*", [this](auto& request, auto& answer) {
      // Status 307 makes the client repeat the same method and body, so a POST arrives at "/echo"
      // as a POST.
      answer.set_redirect("http://" + request.path.substr(4) + ":" + std::to_string(port_) + "/echo", 307);
    });
    server_.Post("/echo", [this](auto& request, auto& answer) {
      ++posts;
      answer.set_content(
          request.get_header_value("Content-Type") + "|" + request.get_header_value("X-Empty") + "|" + request.body,
          "text/plain");
    });
    // The port has to be known before the first request, since To and the redirecting routes build
    // their URLs from it.
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::sleep_for(1ms);
  }
  ~HttpTest() override {
    // The app goes first, while the server can still answer it. Then stop() lets the listening
    // thread return, and join() has to come before the thread object is destroyed, or the program
    // would be terminated.
    app = nullptr;
    server_.stop();
    thread_.join();
  }

  void Start(bool stepped) {
    AppOptions options = folder.Quiet();
    options.stepped = stepped;
    app = std::make_unique<App>(options);
  }
  HttpRequest To(const std::string& path, float timeOut = 10) {
    HttpRequest request;
    request.url = "http://127.0.0.1:" + std::to_string(port_) + path;
    request.timeOut = timeOut;
    return request;
  }
  // Steps the app until the call is done, but for no longer than 20 seconds, so a call that hangs
  // fails the checks of its test and doesn't block the run. The steps add up in frames, which a
  // test sets back itself.
  HttpResponse Wait(HttpCall call) {
    auto end = std::chrono::steady_clock::now() + 20s;
    while (!call.IsDone() && std::chrono::steady_clock::now() < end) {
      app->Step();
      ++frames;
      std::this_thread::sleep_for(1ms);
    }
    return call.Response();
  }

  TestFolder folder;
  std::unique_ptr<App> app;
  int frames = 0;
  // Atomic because the server's thread counts while the test reads.
  std::atomic<int> posts = 0;

 private:
  httplib::Server server_;
  std::thread thread_;
  int port_ = 0;
};

TEST_F(HttpTest, AnswersOfAllKinds) {
  struct Case {
    const char* path;
    float timeOut;
    int status;
    const char* body;
  };
  Start(false);
  // An answer with status 404 or 500 is still an answer, with its body and no error. Status 0
  // stands for none at all: "/slow" takes 0.7 seconds, so a limit of 0.1 ends in an error.
  for (auto& [path, timeOut, status, body] : std::vector<Case>{{"/hello", 10, 200, "hi"},
                                                               {"/missing", 10, 404, "why"},
                                                               {"/broken", 10, 500, "oh"},
                                                               {"/moved", 10, 200, "hi"},
                                                               {"/slow", 10, 200, "late"},
                                                               {"/slow", 0.1f, 0, ""}}) {
    HttpResponse answer = Wait(Http::Send(To(path, timeOut)));
    EXPECT_EQ(answer.status, status) << path;
    EXPECT_EQ(answer.body, body) << path;
    EXPECT_EQ(answer.error.empty(), status != 0) << path << " " << answer.error;
  }
  frames = 0;
  Wait(Http::Send(To("/slow")));
  EXPECT_GT(frames, 3) << "a request must not hold up a frame";
  // The name is found whatever its case, and the blanks around " cat " are gone.
  EXPECT_EQ(Wait(Http::Send(To("/hello"))).Header("x-PET"), "cat");
}

TEST_F(HttpTest, NoServerAtAll) {
  Start(false);
  for (std::string url : {"http://127.0.0.1:1/", "nonsense", "file:///etc/hostname", ""}) {
    HttpResponse answer = Wait(Http::Get(url));
    EXPECT_EQ(answer.status, 0) << url;
    EXPECT_NE(answer.error, "") << url;
  }
}

TEST_F(HttpTest, SendsBodyAndHeaders) {
  Start(false);
  HttpRequest request = To("/echo");
  request.method = "POST";
  request.headers = {{"Content-Type", "application/json"}, {"X-Empty", ""}};
  // The length is given because the body holds a zero byte, at which a plain literal would end: 8
  // characters of JSON, the zero and "!" make 10.
  request.body = std::string("{\"a\": 1}\0!", 10);
  EXPECT_EQ(Wait(Http::Send(request)).body, "application/json||" + request.body);
  request.headers = {{"X-Name", "a\r\nX-Admin: yes"}};
  EXPECT_EQ(Wait(Http::Send(request)).status, 0) << "a value must not add a header of its own";
}

TEST_F(HttpTest, NothingPrivateGoesAstray) {
  Start(false);
  HttpRequest letter = To("/to/127.0.0.1");
  letter.method = "POST";
  letter.body = "password";
  EXPECT_EQ(Wait(Http::Send(letter)).status, 200) << "on the same server a redirection is followed";

  // Both redirections are followed, but the header goes along only to the host that was asked
  // first. "localhost" counts as another server, though it is the same machine.
  for (auto& [server, known] : {std::pair{"127.0.0.1", "me"}, {"localhost", ""}}) {
    HttpRequest question = To("/who/" + std::string(server));
    question.headers = {{"X-Device-Id", "me"}};
    const HttpResponse answer = Wait(Http::Send(question));
    EXPECT_EQ(answer.status, 200) << server;
    EXPECT_EQ(answer.body, known) << server;
  }

  // The first letter has been counted by now. From here on "/echo" must not be reached, and as
  // "/to/" doesn't count, posts has to stay 0.
  posts = 0;
  letter.url = To("/to/localhost").url;
  EXPECT_THAT(Wait(Http::Send(letter)).error, testing::HasSubstr("another server"));
  letter.url = To("/echo").url.replace(7, 9, "0.0.0.0");  // the same server by a name that isn't known as this machine
  EXPECT_THAT(Wait(Http::Send(letter)).error, testing::HasSubstr("https"));
  EXPECT_EQ(posts, 0);
}

TEST_F(HttpTest, KnowsThisMachine) {
  for (auto* here : {"http://localhost/", "http://127.0.0.1:80/x", "http://[::1]/", "https://example.com/"})
    EXPECT_TRUE(Http::IsPrivateWay(here)) << here;
  // The host itself must be judged, not the start of the URL or a name somewhere in it: the first
  // begins like a local address, the second has localhost in its path, and in the third the
  // address before the @ is a user name.
  for (auto* away : {"http://127.0.0.1.example.com/", "http://example.com/localhost", "http://127.0.0.1@example.com/",
                     "file:///etc/passwd", "javascript:1", ""})
    EXPECT_FALSE(Http::IsPrivateWay(away)) << away;
}

TEST_F(HttpTest, BreaksOffWhatIsTooLarge) {
  Start(false);
  for (std::string path : {"/large", "/large.png"}) {
    EXPECT_THAT(Wait(Http::Send(To(path))).error, testing::HasSubstr("too large")) << path;
    HttpRequest media = To(path);
    // The body of 3 MiB lies above the default limit and within this one, so the same request now
    // passes.
    media.maxBytes = HttpRequest::kMediaBytes;
    EXPECT_EQ(Wait(Http::Send(media)).body.size(), 3u << 20) << path;
  }
}

TEST_F(HttpTest, ACancelledCallSaysNothing) {
  Start(false);
  int calls = 0;
  HttpCall slow = Http::Send(To("/slow")), quick = Http::Send(To("/hello"));
  slow.OnDone([&] { ++calls; });
  quick.OnDone([&] { ++calls; });
  slow.Cancel();
  EXPECT_TRUE(slow.IsDone());
  Wait(quick);
  // Another slow request gives the cancelled one time to be answered, so a late callback would
  // show in calls.
  Wait(Http::Send(To("/slow")));
  EXPECT_EQ(calls, 1);
}

TEST_F(HttpTest, SteppedRunsAreRepeatable) {
  Start(true);
  HttpCall slow = Http::Send(To("/slow")), far = Http::Get("https://example.com/");
  EXPECT_FALSE(slow.IsDone());
  app->Step();
  // One step is enough although the server takes 0.7 seconds: in stepped mode the frame waits for
  // the answer, so a run doesn't depend on timing.
  EXPECT_EQ(slow.Response().body, "late") << "answers are there in the next frame";
  EXPECT_TRUE(far.IsDone());
  EXPECT_EQ(far.Response().status, 0) << "the world outside doesn't answer tests";
}

TEST(HttpText, EncodesAndDecodes) {
  EXPECT_EQ(Http::Encode("a-Z_0.9~ &=+/?%ა"), "a-Z_0.9~%20%26%3D%2B%2F%3F%25%E1%83%90");
  EXPECT_EQ(Http::Decode(Http::Encode("a b+c/%41ა")), "a b+c/%41ა");
  // A plus becomes a blank before escapes count, so "%2B" stays a plus. An escape that is cut
  // short or has no hex digits is left as it stands.
  EXPECT_EQ(Http::Decode("a+b%2Bc%4"), "a b+c%4");
  EXPECT_EQ(Http::Decode("%zz%"), "%zz%");
}

}  // namespace lumo
