/*
 * Serves a folder, fixed texts and bundles zipped on demand over loopback HTTP, and passes POST
 * requests to a callback. Requests run on the library's pool of threads, so the callback, the
 * Troubles and the record of requests can be used from several threads at once; a mutex guards the
 * record. A GET is recorded and given its trouble before routing, a POST in its own handler. The
 * Troubles object is held by reference and must outlive the server.
 */
#include "server/HttpServer.h"

#include "engine/core/Error.h"
#include "server/MakeZip.h"
#include "server/Troubles.h"

#include <httplib.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>
#include <utility>

namespace server {

namespace {

// The client keeps 8 connections open, and each holds a thread.
constexpr size_t threads = 32;
constexpr size_t longestBody = 64 << 20;
constexpr size_t requestsPerConnection = 1000;
constexpr size_t mostReceived = 32 << 20; // bytes to remember: nobody may ever ask for them

HttpRequest Read(const httplib::Request& request)
{
    // Without a question mark find gives npos, which substr would refuse, so the length takes its
    // place and the query is empty. For "/a?b=1" the query is "?b=1".
    return {.path = request.path,
            .query = request.target.substr(std::min(request.target.find('?'), request.target.size())),
            .body = request.body,
            .token = request.get_header_value("Auth-Token"),
            .time = request.get_header_value("utp"),
            .digest = request.get_header_value("Digest"),
            .isRetry = request.has_header("Retry")};
}

// What is a folder here goes over the wire as one file.
std::string Pack(const std::filesystem::path& bundle)
{
    std::vector<std::pair<std::string, std::string>> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(bundle)) {
        if (!entry.is_regular_file())
            continue;
        std::ifstream file(entry.path(), std::ios::binary);
        files.emplace_back(std::filesystem::relative(entry.path(), bundle).generic_string(),
                           std::string(std::istreambuf_iterator<char>(file), {}));
    }
    // Directory order is unspecified, so sorting by path gives MakeZip the same order on each
    // call.
    std::ranges::sort(files);
    return MakeZip(files);
}

void OfferBundles(httplib::Server& http, const std::filesystem::path& contentFolder)
{
    // The set of bundles is fixed here, while the files inside are read again for each request.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(contentFolder))
        if (entry.is_directory() && entry.path().extension() == ".bundle")
            http.Get("/content/" + std::filesystem::relative(entry.path(), contentFolder).generic_string(),
                     [bundle = entry.path()](const auto&, auto& response) {
                         response.set_content(Pack(bundle), "application/zip");
                     });
}

// Whether that was the whole answer.
bool MakeTrouble(Troubles& troubles, const httplib::Request& request, httplib::Response& response)
{
    const auto trouble = troubles.Next(request.path);
    if (!trouble)
        return false;
    // A trouble with only a delay waits and then returns false, so the usual answer follows late.
    // A cut promises 100 bytes and sends none, which breaks the answer off.
    troubles.Wait(trouble->delay);
    if (trouble->cut)
        response.set_content_provider(100, "application/json",
                                      [](size_t, size_t, httplib::DataSink&) { return false; });
    else if (trouble->status || trouble->reply)
        response.set_content(trouble->reply.value_or(""), "application/json");
    else
        return false;
    // Without a status of its own, a cut or a reply goes out as 200.
    response.status = trouble->status ? trouble->status : 200;
    return true;
}

}

struct HttpServer::Listener {
    // Drops the oldest requests until the rest fit. A body of 40 MiB is above the limit alone, so
    // it pushes out everything, itself included, and the size returns to 0.
    void Remember(const HttpRequest& request)
    {
        const std::lock_guard lock(mutex);
        received.push_back(request);
        receivedSize += sizeof request + request.body.size();
        for (; receivedSize > mostReceived; received.pop_front())
            receivedSize -= sizeof request + received.front().body.size();
    }

    std::mutex mutex;
    std::deque<HttpRequest> received;
    size_t receivedSize = 0;
    httplib::Server http;
    std::thread thread;
};

HttpServer::HttpServer(const std::string& contentFolder, const Texts& texts, Troubles& troubles,
                       Answer answer)
    : m_listener(std::make_unique<Listener>())
{
    httplib::Server& http = m_listener->http;
    http.new_task_queue = [] { return new httplib::ThreadPool(threads); };
    http.set_keep_alive_max_count(requestsPerConnection);
    http.set_payload_max_length(longestBody);
    http.set_tcp_nodelay(true);
    if (!http.set_mount_point("/content", contentFolder))
        throw engine::Error("No folder " + contentFolder);
    OfferBundles(http, contentFolder);
    for (const auto& [path, text] : texts)
        http.Get(path,
                 [text](const auto&, auto& response) { response.set_content(text, "application/json"); });

    // A POST has its turn later: here its body is still on the way.
    http.set_pre_routing_handler([this, &troubles](const auto& request, auto& response) {
        if (request.method != "GET")
            return httplib::Server::HandlerResponse::Unhandled;
        m_listener->Remember(Read(request));
        return MakeTrouble(troubles, request, response) ? httplib::Server::HandlerResponse::Handled
                                                        : httplib::Server::HandlerResponse::Unhandled;
    });
    http.Post("/.*", [this, &troubles, answer = std::move(answer)](const auto& request, auto& response) {
        const HttpRequest read = Read(request);
        m_listener->Remember(read);
        if (MakeTrouble(troubles, request, response))
            return;
        const HttpReply reply = answer(read);
        response.status = reply.status;
        response.set_content(reply.body, "application/json");
    });

    // Bound on this thread, so the port is known and a failure is thrown to the caller; only the
    // accepting moves to the new thread.
    m_port = http.bind_to_any_port("127.0.0.1");
    if (m_port <= 0)
        throw engine::Error("No port is free");
    m_listener->thread = std::thread([&http] { http.listen_after_bind(); });
    // Waits until the loop runs, so that a stop from the destructor finds a running server to end.
    while (!http.is_running())
        std::this_thread::yield();
}

HttpServer::~HttpServer()
{
    // This makes listen_after_bind return; the thread must be joined before the Listener that it
    // uses is destroyed.
    m_listener->http.stop();
    m_listener->thread.join();
}

std::vector<HttpRequest> HttpServer::TakeReceived()
{
    const std::lock_guard lock(m_listener->mutex);
    // The size goes back together with the list, or Remember would drop requests too early.
    m_listener->receivedSize = 0;
    const auto received = std::exchange(m_listener->received, {});
    return {received.begin(), received.end()};
}

}
