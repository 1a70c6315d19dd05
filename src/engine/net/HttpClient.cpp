#include "engine/net/HttpClient.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Jobs.h"
#include "engine/net/Address.h"
#include "engine/net/Lockstep.h"

#include <atomic>
#include <curl/curl.h>
#include <mutex>
#include <strings.h>

namespace engine::net {

namespace {

constexpr size_t headerLimit = 256 << 10;
constexpr long connectionsToOneHost = 8;
constexpr long leastSpeed = 200; // bytes per second

using Multi = std::shared_ptr<CURLM>;

void RequireOneLine(const std::string& text)
{
    if (text.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos)
        throw ArgumentError("A header of a request holds a line break");
}

// A local server must be reached on machines that go out through a proxy.
std::string HostsWithoutProxy()
{
    const char* chosen = std::getenv("no_proxy");
    if (!chosen)
        return "localhost,127.0.0.1,::1";
    return std::string_view(chosen) == "*" ? chosen : std::string(chosen) + ",localhost,127.0.0.1,::1";
}

// The completion belongs to the main thread and the atomics to both threads. Everything else belongs to the
// worker thread until the answer is posted.
class Transfer final : public HttpCall {
public:
    Transfer(HttpRequest request, HttpClient::Completion completion, const Multi& multi)
        : request(std::move(request)), completion(std::move(completion)), m_multi(multi)
    {
    }

    void Cancel() override
    {
        m_cancelled = true;
        if (Multi multi = m_multi.lock())
            curl_multi_wakeup(multi.get());
    }

    float Progress() const override { return m_progress; }
    bool IsCancelled() const { return m_cancelled; }

    void Prepare();
    void PrepareForLockstep();
    bool IsOverdue() const { return m_deadline && Clock::RealNow() >= *m_deadline - Clock::slack; }
    void Settle(CURLcode result);
    void Deliver(const HttpClient::Completion& answer);

    HttpRequest request;
    HttpClient::Completion completion;
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{nullptr, curl_easy_cleanup};

private:
    static size_t ReadBody(char* buffer, size_t, size_t room, void* self);
    static size_t TakeHeader(const char* line, size_t, size_t length, void* self);
    static size_t TakeBody(const char* bytes, size_t, size_t length, void* self);

    HttpResponse m_response;
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> m_headers{nullptr, curl_slist_free_all};
    size_t m_sent = 0;
    size_t m_headerSize = 0;
    std::optional<double> m_deadline; // in lockstep, on the game's clock
    std::atomic<float> m_progress = 0;
    std::atomic<bool> m_cancelled = false;
    std::weak_ptr<CURLM> m_multi;
};

void Transfer::Prepare()
{
    auto addHeader = [this](const std::string& line) {
        m_headers.reset(curl_slist_append(m_headers.release(), line.c_str()));
    };
    // A header name without a value suppresses a header that the library would add.
    addHeader("Expect:");
    addHeader("Content-Type:");
    for (const auto& [name, value] : request.headers)
        addHeader(value.empty() ? name + ";" : name + ": " + value);

    static const std::string hostsWithoutProxy = HostsWithoutProxy();
    handle.reset(curl_easy_init());
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    curl_easy_setopt(curl, CURLOPT_URL, EscapeAddress(request.url).c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_NOPROXY, hostsWithoutProxy.c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, m_headers.get());
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, long(request.timeout));
    if (request.patience > 0) {
        curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, long(request.patience));
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, long(request.patience));
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, leastSpeed);
    }
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, long(request.followRedirects));
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 8L);
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR,
                     request.url.starts_with("https") ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // never wait for a name server that doesn't answer
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    if (request.method == HttpRequest::Method::Post) {
        // The library resends a request if its reused connection turns out to be dead. To do so it must
        // rewind the body; since it can't, it gives up before it sends anything.
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_READFUNCTION, ReadBody);
        curl_easy_setopt(curl, CURLOPT_READDATA, this);
    }
}

void Transfer::PrepareForLockstep()
{
    Prepare();
    curl_easy_setopt(handle.get(), CURLOPT_TIMEOUT, 0L);
    curl_easy_setopt(handle.get(), CURLOPT_LOW_SPEED_TIME, 0L);
    // The server may close an idle connection just as a request reuses it.
    curl_easy_setopt(handle.get(), CURLOPT_FORBID_REUSE, 1L);
    if (const int limit = request.timeout > 0 ? request.timeout : request.patience; limit > 0)
        m_deadline = Clock::RealNow() + limit;
}

size_t Transfer::ReadBody(char* buffer, size_t, size_t room, void* self)
{
    auto& transfer = *static_cast<Transfer*>(self);
    size_t count = transfer.request.body.copy(buffer, room, transfer.m_sent);
    transfer.m_sent += count;
    return count;
}

size_t Transfer::TakeHeader(const char* bytes, size_t, size_t length, void* self)
{
    auto& transfer = *static_cast<Transfer*>(self);
    HttpHeaders& headers = transfer.m_response.headers;
    std::string_view line(bytes, length);
    transfer.m_headerSize += length;
    if (transfer.m_headerSize > headerLimit)
        return 0;
    if (line.starts_with("HTTP/")) { // drop the headers of an earlier redirect
        headers.clear();
        return length;
    }
    if (size_t colon = line.find(':'); colon != std::string_view::npos) {
        size_t begin = std::min(line.find_first_not_of(" \t", colon + 1), length);
        size_t end = line.find_last_not_of(" \t\r\n") + 1;
        headers.emplace_back(line.substr(0, colon), begin < end ? line.substr(begin, end - begin) : "");
    }
    return length;
}

size_t Transfer::TakeBody(const char* bytes, size_t, size_t length, void* self)
{
    auto& transfer = *static_cast<Transfer*>(self);
    std::string& body = transfer.m_response.body;
    if (length > transfer.request.sizeLimit - body.size())
        return 0;
    body.append(bytes, length);
    curl_off_t expected = 0;
    curl_easy_getinfo(transfer.handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    if (expected > 0)
        transfer.m_progress = std::min(1.f, float(body.size()) / float(expected));
    return length;
}

void Transfer::Settle(CURLcode result)
{
    if (result == CURLE_OK) {
        long status = 0;
        curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
        m_response.outcome = HttpResponse::Outcome::Answered;
        m_response.status = int(status);
        m_progress = 1;
    } else {
        bool isTooLong = result == CURLE_WRITE_ERROR;
        m_response = {.error = isTooLong ? "The answer is too long" : curl_easy_strerror(result)};
    }
    handle.reset();
}

void Transfer::Deliver(const HttpClient::Completion& answer)
{
    if (!answer || m_multi.expired()) // the client may have gone since the answer was posted
        return;
    if (IsCancelled())
        m_response = {.outcome = HttpResponse::Outcome::Cancelled, .error = "Cancelled"};
    answer(std::move(m_response));
}

}

class HttpClient::Worker {
public:
    Worker();
    ~Worker();

    std::shared_ptr<HttpCall> Add(HttpRequest request, Completion completion);
    void Run();
    void Stop();
    void Settle(Lockstep::Server& server); // replaces Run

private:
    void AwaitAnswers(Lockstep::Server& server);
    void StartWaiting();
    void FinishDone();
    void DropCancelled();
    void Finish(Transfer* transfer, CURLcode result);

    Multi m_multi;
    std::mutex m_mutex;
    std::vector<std::shared_ptr<Transfer>> m_waiting; // guarded by the mutex
    std::vector<std::shared_ptr<Transfer>> m_running;
    std::atomic<bool> m_stopped = false;
};

HttpClient::Worker::Worker()
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK)
        throw Error(curl_easy_strerror(ready));
    m_multi.reset(curl_multi_init(), curl_multi_cleanup);
    if (!Lockstep::Current())
        curl_multi_setopt(m_multi.get(), CURLMOPT_MAX_HOST_CONNECTIONS, connectionsToOneHost);
}

HttpClient::Worker::~Worker()
{
    for (auto& transfer : m_running)
        curl_multi_remove_handle(m_multi.get(), transfer->handle.get());
    m_running.insert(m_running.end(), m_waiting.begin(), m_waiting.end());
    // Break reference cycles: a completion often holds its own call.
    for (auto& transfer : m_running)
        transfer->completion = nullptr;
}

std::shared_ptr<HttpCall> HttpClient::Worker::Add(HttpRequest request, Completion completion)
{
    auto transfer = std::make_shared<Transfer>(std::move(request), std::move(completion), m_multi);
    {
        std::lock_guard lock(m_mutex);
        m_waiting.push_back(transfer);
    }
    curl_multi_wakeup(m_multi.get());
    return transfer;
}

void HttpClient::Worker::Stop()
{
    m_stopped = true;
    curl_multi_wakeup(m_multi.get());
}

void HttpClient::Worker::Run()
{
    while (!m_stopped) {
        StartWaiting();
        int running = 0;
        curl_multi_perform(m_multi.get(), &running);
        FinishDone();
        DropCancelled();
        curl_multi_poll(m_multi.get(), nullptr, 0, 60'000, nullptr);
    }
}

void HttpClient::Worker::Settle(Lockstep::Server& server)
{
    if (m_running.empty() && m_waiting.empty())
        return;
    AwaitAnswers(server);
    for (size_t i = 0; i < m_running.size();) {
        if (m_running[i]->IsOverdue())
            Finish(m_running[i].get(), CURLE_OPERATION_TIMEDOUT);
        else
            ++i;
    }
    DropCancelled();
    AwaitAnswers(server);
    for (auto& transfer : std::exchange(m_waiting, {})) {
        transfer->PrepareForLockstep();
        curl_multi_add_handle(m_multi.get(), transfer->handle.get());
        m_running.push_back(std::move(transfer));
        AwaitAnswers(server);
    }
}

// Returns when the only requests left are those that the server holds back.
void HttpClient::Worker::AwaitAnswers(Lockstep::Server& server)
{
    server.ServeUntil([&] {
        if (int(m_running.size()) != server.HeldRequests()) {
            int running = 0;
            curl_multi_perform(m_multi.get(), &running);
            FinishDone();
        }
        return int(m_running.size()) == server.HeldRequests();
    });
}

void HttpClient::Worker::StartWaiting()
{
    std::vector<std::shared_ptr<Transfer>> waiting;
    {
        std::lock_guard lock(m_mutex);
        waiting.swap(m_waiting);
    }
    for (auto& transfer : waiting) {
        transfer->Prepare();
        curl_multi_add_handle(m_multi.get(), transfer->handle.get());
        m_running.push_back(std::move(transfer));
    }
}

void HttpClient::Worker::FinishDone()
{
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(m_multi.get(), &left)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        Finish(transfer, message->data.result);
    }
}

void HttpClient::Worker::DropCancelled()
{
    for (size_t i = m_running.size(); i-- > 0;) {
        if (m_running[i]->IsCancelled())
            Finish(m_running[i].get(), CURLE_ABORTED_BY_CALLBACK);
    }
}

void HttpClient::Worker::Finish(Transfer* transfer, CURLcode result)
{
    curl_multi_remove_handle(m_multi.get(), transfer->handle.get());
    transfer->Settle(result);
    auto place = std::find_if(m_running.begin(), m_running.end(),
                              [transfer](const auto& running) { return running.get() == transfer; });
    auto finished = std::move(*place);
    m_running.erase(place);
    // The completion may hold its call. Separate them, so that nothing leaks if the game ends before this job
    // runs.
    auto completion = std::exchange(finished->completion, nullptr);
    Post([finished = std::move(finished), completion = std::move(completion)] {
        finished->Deliver(completion);
    });
}

HttpClient::HttpClient() : m_worker(std::make_unique<Worker>())
{
    ClaimInstance();
    if (Lockstep* lockstep = Lockstep::Current()) {
        lockstep->Add([client = Ref(this)](Lockstep::Server& server, Lockstep::Traffic traffic) {
            if (!client || traffic == Lockstep::Traffic::Drop)
                return false;
            client->m_worker->Settle(server);
            return true;
        });
    } else {
        m_thread = std::thread([this] { m_worker->Run(); });
    }
}

HttpClient::~HttpClient()
{
    m_worker->Stop();
    if (m_thread.joinable())
        m_thread.join();
}

std::shared_ptr<HttpCall> HttpClient::Send(HttpRequest request, Completion completion)
{
    for (const auto& [name, value] : request.headers) {
        RequireOneLine(name);
        RequireOneLine(value);
    }
    return m_worker->Add(std::move(request), std::move(completion));
}

std::string_view HttpResponse::Header(std::string_view name) const
{
    for (const auto& [header, value] : headers) {
        if (header.size() == name.size() && strncasecmp(header.data(), name.data(), name.size()) == 0)
            return value;
    }
    return {};
}

}
