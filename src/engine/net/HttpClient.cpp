/*
 * Runs HTTP requests through the multi interface of libcurl. Send checks the headers and queues a
 * Transfer under a mutex; the worker takes it into its own list, starts it when nothing more
 * urgent is in the way, and lets the library's callbacks fill the response. A finished transfer
 * leaves the list and is posted as a job that calls the completion. Normally a thread drives all
 * this, but in lockstep there is none and the lockstep's handler drives the worker instead.
 */
#include "engine/net/HttpClient.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Jobs.h"
#include "engine/data/Gzip.h"
#include "engine/net/Address.h"
#include "engine/net/BrokenDownloads.h"
#include "engine/net/Lockstep.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <curl/curl.h>
#include <mutex>
#include <strings.h>

namespace engine::net {

namespace {

using Kind = HttpRequest::Kind;
using Method = HttpRequest::Method;

constexpr size_t headerLimit = 256 << 10;
constexpr long longestIdle = 3;     // seconds for which an unused connection is kept
constexpr long longestConnect = 15; // seconds, shared by the addresses of the host: the first may be dead
// Seconds for which questions may still go on after the client is told to stop.
constexpr double longestFarewell = 1;

// Shared by all clients. It is atomic because workers add to it while others may read it.
std::atomic<int64_t> bytesReceived = 0;

using Multi = std::shared_ptr<CURLM>;

// In seconds. In lockstep, time-outs follow the game's clock.
double Now()
{
    using namespace std::chrono;
    // The steady clock doesn't jump when the system time is changed. Only differences between two
    // results mean anything.
    return Lockstep::Current() ? Clock::RealNow()
                               : duration<double>(steady_clock::now().time_since_epoch()).count();
}

// The seconds after which a transfer holds up no others. A question is short, so if it has no answer by then,
// its server is slow and not the line.
double LongestSilence(HttpRequest::Kind kind)
{
    return kind == HttpRequest::Kind::Question ? 2 : 10;
}

int MostToOneHost(Kind kind)
{
    return kind == Kind::Question ? 8 : kind == Kind::File ? 2 : 1;
}

void RequireOneLine(const std::string& text)
{
    // The explicit length of 3 makes the null character part of the set. A null would cut the
    // header short once it is passed on as a C string.
    if (text.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos)
        throw ArgumentError("A header of a request holds a line break");
}

// A local server must be reached on machines that go out through a proxy.
std::string HostsWithoutProxy()
{
    const char* chosen = std::getenv("no_proxy");
    if (!chosen)
        chosen = std::getenv("NO_PROXY");
    if (!chosen)
        return "localhost,127.0.0.1,::1";
    // The library takes "*" for all hosts only if it stands alone, so nothing may be appended to
    // it. The user's own list must be repeated here because the option overrides the environment.
    return std::string_view(chosen) == "*" ? chosen : std::string(chosen) + ",localhost,127.0.0.1,::1";
}

// The completion belongs to the main thread and the atomics to both threads. Everything else belongs to the
// worker thread until the answer is posted.
class Transfer final : public HttpCall {
public:
    // The kind is read from the member, as the parameter has been moved from by then. This needs
    // `request` to be declared before `kind`. Without a kind of its own, a POST counts as a
    // question and anything else as a file.
    Transfer(HttpRequest request, HttpClient::Completion completion, const Multi& multi)
        : request(std::move(request)),
          completion(std::move(completion)),
          kind(this->request.kind.value_or(this->request.method == Method::Post ? Kind::Question
                                                                                : Kind::File)),
          m_multi(multi)
    {
    }

    // Only sets the flag and wakes the worker, which then ends the transfer in DropCancelled. If
    // the client is gone, there is nobody to wake.
    void Cancel() override
    {
        m_cancelled = true;
        if (Multi multi = m_multi.lock())
            curl_multi_wakeup(multi.get());
    }

    float Progress() const override { return m_progress; }
    bool IsCancelled() const { return m_cancelled; }

    void Start(BrokenDownloads::Beginning beginning);
    bool IsStarted() const { return bool(handle); }
    // Means something only after Start has set the time, so callers check IsStarted first.
    double Silence() const { return Now() - m_movedAt; } // in seconds
    // The time-out limits the silence and not the whole duration: a long download goes on as long
    // as data keep coming. With a time-out of 0 there is no limit.
    bool IsOverdue() const { return request.timeout > 0 && Silence() >= request.timeout - Clock::slack; }
    std::string_view Host() const
    {
        return std::string_view(request.url).substr(0, request.url.find('/', 8));
    }
    void Settle(CURLcode result, BrokenDownloads& broken);
    void Deliver(const HttpClient::Completion& answer);

    HttpRequest request;
    HttpClient::Completion completion;
    const Kind kind;
    // Is null before Start and again after Settle, which is how IsStarted tells.
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{nullptr, curl_easy_cleanup};

private:
    static size_t ReadBody(char* buffer, size_t, size_t room, void* self);
    static size_t TakeHeader(const char* line, size_t, size_t length, void* self);
    static size_t TakeBody(const char* bytes, size_t, size_t length, void* self);
    int Status() const;
    bool TakeBeginning();

    HttpResponse m_response;
    BrokenDownloads::Beginning m_beginning; // until the server sends the rest
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> m_headers{nullptr, curl_slist_free_all};
    size_t m_sent = 0;
    size_t m_headerSize = 0;
    // Stays 0 unless the server has agreed to send only the missing part.
    size_t m_resumedAt = 0;
    double m_movedAt = 0; // when the last data came or went
    std::atomic<float> m_progress = 0;
    std::atomic<bool> m_cancelled = false;
    // Is weak so that a call that somebody still holds doesn't keep the client's connections
    // alive, and so that Deliver can tell that the client has gone.
    std::weak_ptr<CURLM> m_multi;
};

void Transfer::Start(BrokenDownloads::Beginning beginning)
{
    // The silence counts from here, so connecting uses up the time-out as well.
    m_movedAt = Now();
    m_beginning = std::move(beginning);
    auto addHeader = [this](const std::string& line) {
        // Appending returns the head of the list, so ownership goes out and comes back in one
        // step.
        m_headers.reset(curl_slist_append(m_headers.release(), line.c_str()));
    };
    // A header name without a value suppresses a header that the library would add.
    addHeader("Expect:");
    addHeader("Content-Type:");
    // The library sends an empty header only if its name ends with a semicolon; with a colon it
    // would drop the header.
    for (const auto& [name, value] : request.headers)
        addHeader(value.empty() ? name + ";" : name + ": " + value);
    // With 1000 bytes at hand this asks for "bytes=1000-". If-Range makes the server send the
    // whole file with status 200 if the version has changed, so that parts of two files never mix.
    if (!m_beginning.body.empty()) {
        addHeader("Range: bytes=" + std::to_string(m_beginning.body.size()) + "-");
        addHeader("If-Range: " + m_beginning.version);
    }

    static const std::string hostsWithoutProxy = HostsWithoutProxy();
    handle.reset(curl_easy_init());
    CURL* curl = handle.get();
    // FinishDone gets from the library's handle back to the transfer through this pointer.
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    curl_easy_setopt(curl, CURLOPT_URL, EscapeAddress(request.url).c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_NOPROXY, hostsWithoutProxy.c_str());
    // The library doesn't copy this list, unlike the strings, so m_headers must outlive the
    // transfer.
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, m_headers.get());
    curl_easy_setopt(curl, CURLOPT_MAXAGE_CONN, longestIdle);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, longestConnect);
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, long(request.followRedirects));
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 8L);
    // A request that starts with https can't be redirected to an unencrypted address.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR,
                     request.url.starts_with("https") ? "https" : "http,https");
    // Otherwise the library may use signals for time-outs, which doesn't go together with several
    // threads.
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

// Hands out the next piece of the body. With 100 bytes and room for 64 it returns 64, then 36,
// then 0, which tells the library that the body is complete.
size_t Transfer::ReadBody(char* buffer, size_t, size_t room, void* self)
{
    auto& transfer = *static_cast<Transfer*>(self);
    size_t count = transfer.request.body.copy(buffer, room, transfer.m_sent);
    transfer.m_sent += count;
    transfer.m_movedAt = Now();
    return count;
}

// Gets one line per call, including the status line and the empty line at the end. Any result
// other than the length makes the library break off with CURLE_WRITE_ERROR.
size_t Transfer::TakeHeader(const char* bytes, size_t, size_t length, void* self)
{
    auto& transfer = *static_cast<Transfer*>(self);
    HttpHeaders& headers = transfer.m_response.headers;
    std::string_view line(bytes, length);
    // The size adds up over all redirects, so a chain of them can't get round the limit.
    transfer.m_headerSize += length;
    transfer.m_movedAt = Now();
    if (transfer.m_headerSize > headerLimit)
        return 0;
    if (line.starts_with("HTTP/")) { // drop the headers of an earlier redirect
        headers.clear();
        return length;
    }
    if (size_t colon = line.find(':'); colon != std::string_view::npos) {
        // For "X:\r\n" both begin and end are 2, so the value is empty.
        size_t begin = std::min(line.find_first_not_of(" \t", colon + 1), length);
        size_t end = line.find_last_not_of(" \t\r\n") + 1;
        headers.emplace_back(line.substr(0, colon), begin < end ? line.substr(begin, end - begin) : "");
    }
    // The empty line ends the headers. This is the last moment to put the kept beginning in front
    // of the body.
    return line != "\r\n" || transfer.TakeBeginning() ? length : 0;
}

int Transfer::Status() const
{
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    return int(status);
}

// Called before the body arrives. Returns false if the server sends another part than the missing one.
bool Transfer::TakeBeginning()
{
    constexpr int partialContent = 206;
    if (Status() != partialContent || m_beginning.body.empty())
        return true;
    // The dash belongs to the comparison: without it, "bytes 100" would also match a part that
    // starts at 1000.
    const std::string missing = "bytes " + std::to_string(m_beginning.body.size()) + "-";
    if (!m_response.Header("Content-Range").starts_with(missing))
        return false;
    m_resumedAt = m_beginning.body.size();
    // TakeBody appends to this, so the body grows into the whole file.
    m_response.body = std::exchange(m_beginning, {}).body;
    return true;
}

size_t Transfer::TakeBody(const char* bytes, size_t, size_t length, void* self)
{
    auto& transfer = *static_cast<Transfer*>(self);
    std::string& body = transfer.m_response.body;
    transfer.m_movedAt = Now();
    bytesReceived += int64_t(length);
    // Checked before appending, and with the resumed bytes included, so the body never outgrows
    // the limit.
    if (body.size() + length > transfer.request.sizeLimit)
        return 0;
    body.append(bytes, length);
    curl_off_t expected = 0;
    curl_easy_getinfo(transfer.handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    // The length covers only what is sent now. After resuming at 1000 with 4000 to come, a body of
    // 2000 bytes gives 0.4. If the length is unknown, the progress stays 0 until the end.
    if (expected > 0)
        transfer.m_progress =
            std::min(1.f, float(body.size()) / float(transfer.m_resumedAt + size_t(expected)));
    return length;
}

// Damaged data stay as they are, and whoever reads them finds that out.
void Unpack(HttpResponse& response, size_t sizeLimit)
{
    if (response.Header("Content-Encoding") != "gzip" || !data::IsGzip(response.body))
        return;
    try {
        // The limit is passed on because a small packed body can unpack to a huge one. If this
        // throws, the packed body remains.
        response.body = data::Gunzip(response.body, sizeLimit);
    } catch (const Error&) {
    }
}

// Turns the library's result into the response. The handle must have left the multi handle before,
// since it is freed here.
void Transfer::Settle(CURLcode result, BrokenDownloads& broken)
{
    constexpr int ok = 200;
    if (result == CURLE_OK) {
        m_response.outcome = HttpResponse::Outcome::Answered;
        // A resumed download came with 206, but the caller gets the whole file and so sees 200.
        m_response.status = m_resumedAt > 0 ? ok : Status();
        // Unpacks only the complete body. What is kept of a broken download stays packed, so that
        // its length fits the offset in the next Range header.
        Unpack(m_response, request.sizeLimit);
        m_progress = 1;
    } else {
        const bool isTooLong = result == CURLE_WRITE_ERROR;
        // Must come before m_response is replaced below. The status check keeps error pages out.
        // If a resumed download breaks again, the old and the new part are kept together.
        if (!isTooLong && request.method == Method::Get && (m_resumedAt > 0 || Status() == ok))
            broken.Keep(request.url, m_response);
        // If no byte of the request has gone out, the server can't have acted on it.
        long sent = 0;
        curl_easy_getinfo(handle.get(), CURLINFO_REQUEST_SIZE, &sent);
        m_response = {.error = isTooLong ? "The answer is too long" : curl_easy_strerror(result),
                      .isUnsent = sent == 0,
                      .isDistrusted = result == CURLE_PEER_FAILED_VERIFICATION};
    }
    handle.reset();
}

void Transfer::Deliver(const HttpClient::Completion& answer)
{
    if (!answer || m_multi.expired()) // the client may have gone since the answer was posted
        return;
    // A call that is cancelled between the posting of its answer and this job still ends as
    // cancelled.
    if (IsCancelled())
        m_response = {.outcome = HttpResponse::Outcome::Cancelled, .error = "Cancelled"};
    answer(std::move(m_response));
}

}

// Owns the transfers from Add until Finish. Only m_new is locked, so Run and Settle must never
// work on the same worker.
class HttpClient::Worker {
public:
    Worker();
    ~Worker();

    std::shared_ptr<HttpCall> Add(HttpRequest request, Completion completion);
    void Run();
    void Stop();
    void Settle(Lockstep::Server& server); // replaces Run

private:
    void Advance();
    void AwaitAnswers(Lockstep::Server& server);
    void TakeNew();
    bool MayStart(const Transfer& transfer) const;
    void Start(Transfer& transfer);
    void FinishDone();
    void FinishOverdue();
    void DropCancelled();
    void Finish(Transfer* transfer, CURLcode result);

    Multi m_multi;
    std::mutex m_mutex;
    std::vector<std::shared_ptr<Transfer>> m_new;       // guarded by the mutex
    std::vector<std::shared_ptr<Transfer>> m_transfers; // running or waiting, the most urgent first
    BrokenDownloads m_broken;
    // Starts far in the past, so that the first transfers don't count as following a failure.
    double m_failedAt = -1e6; // when a transfer has failed last
    std::atomic<bool> m_stopped = false;
};

HttpClient::Worker::Worker()
{
    // The static makes this happen once per process, however many clients there are.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK)
        throw Error(curl_easy_strerror(ready));
    m_multi.reset(curl_multi_init(), curl_multi_cleanup);
}

HttpClient::Worker::~Worker()
{
    // The library wants its easy handles removed before they or the multi handle are cleaned up.
    // The thread has ended by now, so m_new needs no lock.
    for (auto& transfer : m_transfers)
        if (transfer->IsStarted())
            curl_multi_remove_handle(m_multi.get(), transfer->handle.get());
    m_transfers.insert(m_transfers.end(), m_new.begin(), m_new.end());
    // Break reference cycles: a completion often holds its own call.
    for (auto& transfer : m_transfers)
        transfer->completion = nullptr;
}

std::shared_ptr<HttpCall> HttpClient::Worker::Add(HttpRequest request, Completion completion)
{
    auto transfer = std::make_shared<Transfer>(std::move(request), std::move(completion), m_multi);
    {
        std::lock_guard lock(m_mutex);
        m_new.push_back(transfer);
    }
    // Without this, an idle worker could sleep on for up to a minute.
    curl_multi_wakeup(m_multi.get());
    return transfer;
}

void HttpClient::Worker::Stop()
{
    // The flag must be set before the wake-up, or the loop could check it too early and go back to
    // sleep.
    m_stopped = true;
    curl_multi_wakeup(m_multi.get());
}

void HttpClient::Worker::Run()
{
    while (!m_stopped)
        Advance();
    // Requests that were added just before the stop are still in m_new, and the loop below looks
    // only at m_transfers.
    TakeNew();
    const auto isQuestion = [](const auto& transfer) { return transfer->kind == Kind::Question; };
    for (const double end = Now() + longestFarewell;
         Now() < end && std::ranges::any_of(m_transfers, isQuestion);)
        Advance();
}

// Does one round of work and then sleeps until there is network traffic, a wake-up or the end of
// the pause.
void HttpClient::Worker::Advance()
{
    constexpr int longestPause = 60'000; // milliseconds
    constexpr int pauseInTransfers = 100;
    TakeNew();
    const size_t count = m_transfers.size();
    // Each start counts at once for the MayStart of those behind it, and the most urgent come
    // first.
    for (const auto& transfer : m_transfers)
        if (!transfer->IsStarted() && MayStart(*transfer))
            Start(*transfer);
    int running = 0;
    curl_multi_perform(m_multi.get(), &running);
    FinishDone();
    FinishOverdue();
    // Comes before the comparison of the counts, so that a cancelled transfer also makes room
    // without a pause.
    DropCancelled();
    // The short pause lets time-outs and silent transfers be noticed even if no data come.
    if (m_transfers.size() == count) // Otherwise another one may start.
        curl_multi_poll(m_multi.get(), nullptr, 0, count == 0 ? longestPause : pauseInTransfers, nullptr);
}

// Brings all requests as far as they can get at this point of the game's time. Ending overdue and
// cancelled ones changes what the server holds, hence the second wait before new ones start.
void HttpClient::Worker::Settle(Lockstep::Server& server)
{
    if (m_transfers.empty() && m_new.empty())
        return;
    AwaitAnswers(server);
    FinishOverdue();
    DropCancelled();
    AwaitAnswers(server);
    TakeNew();
    // Those that finish leave the list.
    for (const auto& transfer : std::vector(m_transfers)) {
        if (transfer->IsStarted())
            continue;
        // Starts one at a time and waits for it, so the server sees the requests in the same order
        // in each run. The limits of MayStart don't apply here.
        Start(*transfer);
        AwaitAnswers(server);
    }
}

// Returns when the only requests left are those that the server holds back.
void HttpClient::Worker::AwaitAnswers(Lockstep::Server& server)
{
    const auto isSettled = [&] {
        return std::ranges::count_if(m_transfers, &Transfer::IsStarted) == server.HeldRequests();
    };
    // The check itself drives the transfers, since no thread does so in lockstep.
    server.ServeUntil([&] {
        if (!isSettled()) {
            int running = 0;
            curl_multi_perform(m_multi.get(), &running);
            FinishDone();
        }
        return isSettled();
    });
}

void HttpClient::Worker::TakeNew()
{
    std::vector<std::shared_ptr<Transfer>> added;
    {
        std::lock_guard lock(m_mutex);
        // Swapping keeps the lock short, so that Add hardly ever waits.
        added.swap(m_new);
    }
    m_transfers.insert(m_transfers.end(), added.begin(), added.end());
    // The values of Kind are ordered by urgency. Being stable, the sort keeps requests of one kind
    // in the order of their arrival.
    std::ranges::stable_sort(m_transfers, {}, &Transfer::kind);
}

// A transfer waits while a more urgent one moves. On a slow line, each download fills the queue in front of
// the questions, so few run at a time. One that is silent holds nobody up.
bool HttpClient::Worker::MayStart(const Transfer& transfer) const
{
    int others = 0;
    for (const auto& other : m_transfers) {
        if (!other->IsStarted() || other->Silence() >= LongestSilence(other->kind))
            continue;
        // A more urgent transfer blocks regardless of its host, while the limit below counts only
        // the same kind on the same host. With two files moving from one host, a third from there
        // waits.
        if (other->kind < transfer.kind)
            return false;
        others += int(other->kind == transfer.kind && other->Host() == transfer.Host());
    }
    return others < MostToOneHost(transfer.kind);
}

void HttpClient::Worker::Start(Transfer& transfer)
{
    const bool isDownload = transfer.request.method == Method::Get;
    // Take removes the beginning, so two downloads of one URL can't both continue it.
    transfer.Start(isDownload ? m_broken.Take(transfer.request.url) : BrokenDownloads::Beginning());
    CURL* curl = transfer.handle.get();
    // Whole seconds are too coarse just after the failure.
    const long sinceFailure = long(Now() - m_failedAt);
    // After a failure, older connections may be dead. For two seconds each request opens a new
    // one; later the lifetime rules out those from before the failure. 30 seconds after it, a
    // connection of 40 seconds isn't reused, but one of 10 seconds can be.
    curl_easy_setopt(curl, CURLOPT_FRESH_CONNECT, long(sinceFailure < 2));
    curl_easy_setopt(curl, CURLOPT_MAXLIFETIME_CONN, sinceFailure);
    // In lockstep, the server may close an idle connection just as a request reuses it.
    curl_easy_setopt(curl, CURLOPT_FORBID_REUSE, long(Lockstep::Current() != nullptr));
    curl_multi_add_handle(m_multi.get(), curl);
}

void HttpClient::Worker::FinishDone()
{
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(m_multi.get(), &left)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // The result is copied into the call, because the message becomes invalid when Finish
        // removes the handle.
        Finish(transfer, message->data.result);
    }
}

void HttpClient::Worker::FinishOverdue()
{
    // Goes backwards because Finish erases the entry, which moves only those behind it.
    for (size_t i = m_transfers.size(); i-- > 0;) {
        if (m_transfers[i]->IsStarted() && m_transfers[i]->IsOverdue())
            Finish(m_transfers[i].get(), CURLE_OPERATION_TIMEDOUT);
    }
}

void HttpClient::Worker::DropCancelled()
{
    for (size_t i = m_transfers.size(); i-- > 0;) {
        // Unlike overdue transfers, these may not have started yet.
        if (m_transfers[i]->IsCancelled())
            Finish(m_transfers[i].get(), CURLE_ABORTED_BY_CALLBACK);
    }
}

// Takes a transfer out of the list and posts its answer. It must still be in the list, whether it
// has started or not.
void HttpClient::Worker::Finish(Transfer* transfer, CURLcode result)
{
    if (transfer->IsStarted())
        curl_multi_remove_handle(m_multi.get(), transfer->handle.get());
    // A cancelled transfer says nothing about the state of the connections.
    if (result != CURLE_OK && result != CURLE_ABORTED_BY_CALLBACK)
        m_failedAt = Now();
    transfer->Settle(result, m_broken);
    auto place =
        std::ranges::find_if(m_transfers, [transfer](const auto& other) { return other.get() == transfer; });
    // Takes over the ownership before the entry is erased, or the transfer could be destroyed
    // here.
    auto finished = std::move(*place);
    m_transfers.erase(place);
    // The completion may hold its call. Separate them, so that nothing leaks if the game ends before this job
    // runs.
    auto completion = std::exchange(finished->completion, nullptr);
    Post([finished = std::move(finished), completion = std::move(completion)] {
        finished->Deliver(completion);
    });
}

HttpClient::HttpClient(std::string userAgent)
    : m_userAgent(std::move(userAgent)), m_worker(std::make_unique<Worker>())
{
    ClaimInstance();
    if (Lockstep* lockstep = Lockstep::Current()) {
        lockstep->Add([client = Ref(this)](Lockstep::Server& server, Lockstep::Traffic traffic) {
            // Does nothing more once the client is gone or the traffic is to be dropped.
            if (!client || traffic == Lockstep::Traffic::Drop)
                return false;
            client->m_worker->Settle(server);
            return true;
        });
    } else {
        // Starts last, as the thread uses the worker at once.
        m_thread = std::thread([this] { m_worker->Run(); });
    }
}

HttpClient::~HttpClient()
{
    // The thread must end before the worker is destroyed. Joining may take as long as the farewell
    // in Run.
    m_worker->Stop();
    if (m_thread.joinable())
        m_thread.join();
}

std::shared_ptr<HttpCall> HttpClient::Send(HttpRequest request, Completion completion)
{
    // Throws in the caller's thread, before anything is queued. A line break in a value would
    // begin another header.
    for (const auto& [name, value] : request.headers) {
        RequireOneLine(name);
        RequireOneLine(value);
    }
    if (!m_userAgent.empty())
        request.headers.emplace_back("User-Agent", m_userAgent);
    return m_worker->Add(std::move(request), std::move(completion));
}

// Counts the bytes of bodies as they arrived, still packed and without headers.
int64_t HttpClient::BytesReceived()
{
    return bytesReceived;
}

std::string_view HttpResponse::Header(std::string_view name) const
{
    for (const auto& [header, value] : headers) {
        // Header names ignore case. Comparing the sizes first keeps "Date" from matching the start
        // of a longer name. The first match wins, and the result points into this response.
        if (header.size() == name.size() && strncasecmp(header.data(), name.data(), name.size()) == 0)
            return value;
    }
    return {};
}

std::string_view HttpResponse::Version() const
{
    const std::string_view tag = Header("ETag");
    return tag.empty() ? Header("Last-Modified") : tag;
}

std::optional<int64_t> HttpResponse::Date() const
{
    const time_t date = curl_getdate(std::string(Header("Date")).c_str(), nullptr);
    // The library returns -1 for a missing or unreadable date.
    return date < 0 ? std::nullopt : std::optional<int64_t>(date);
}

}
