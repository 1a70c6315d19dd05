/*
 * Speaks HTTP through curl, and length-prefixed frames through a plain TCP socket, to a local
 * server that may run on the test's own thread. In that case each wait is a loop that calls Serve
 * between short polls, as the server couldn't answer otherwise. While such a loop runs, the server
 * has default distances, and gets its former ones back afterwards. HTTP requests pass through
 * Transfer, and SignIn stores the token that later posts carry. The socket counts whole frames in
 * both directions, and ReadAll compares these counts with the server's own to know when nothing is
 * left.
 */
#include "support/WireClient.h"

#include "engine/data/Crypto.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>

namespace server {

namespace {

// These clients stand beside a server without its own thread, because its time doesn't pass while they wait.
class Beside {
public:
    // A null server makes the object do nothing, so callers need no branch of their own.
    explicit Beside(LocalServer* unthreadedServer)
        : m_server(unthreadedServer), m_before(m_server ? m_server->SetDistances({}) : Distances())
    {
    }
    // A copy would put the old distances back as soon as the first of the two is destroyed.
    Beside(const Beside&) = delete;
    ~Beside()
    {
        if (m_server)
            m_server->SetDistances(m_before);
    }

private:
    // Must stay declared before m_before, whose initializer reads it.
    LocalServer* m_server;
    Distances m_before;
};

// Returns whether the transfer succeeded.
bool Perform(CURL* curl, LocalServer* unthreadedServer)
{
    CURLM* multi = curl_multi_init();
    curl_multi_add_handle(multi, curl);
    const Beside beside(unthreadedServer);
    int count = 0;
    // Ends when no transfer is running any more. The timeout that Transfer sets bounds the loop if
    // the server stays silent.
    while (curl_multi_perform(multi, &count) == CURLM_OK && count > 0) {
        if (unthreadedServer)
            unthreadedServer->Serve();
        // Waits a millisecond at most, so that Serve soon gets its next call.
        curl_multi_poll(multi, nullptr, 0, 1, nullptr);
    }
    const CURLMsg* result = curl_multi_info_read(multi, &count);
    // Evaluated before the handle is removed, because curl doesn't keep the message valid after
    // that.
    const bool hasSucceeded = result && result->data.result == CURLE_OK;
    curl_multi_remove_handle(multi, curl);
    curl_multi_cleanup(multi);
    return hasSucceeded;
}

}

WireClient::Answer WireClient::Transfer(const std::string& path, const std::string* body,
                                        const std::vector<std::string>& headers) const
{
    const std::string api = m_deployment["main"]["url"].Text();
    // Drops the last slash of the main URL and what follows it, since path brings its own slash.
    // The URL therefore needs a slash after its host.
    const std::string url = api.substr(0, api.rfind('/')) + path;
    Answer answer;
    CURL* curl = curl_easy_init();
    curl_slist* list = nullptr;
    for (const std::string& header : headers)
        list = curl_slist_append(list, header.c_str());
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    // Otherwise curl would resolve "/../" and "/./" itself, and the server would never see such a
    // path.
    curl_easy_setopt(curl, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, list);
    // Makes curl unpack a compressed answer, so that the body is plain text either way.
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "gzip");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, 10L);
    if (body) {
        // With an explicit size, a body with zero bytes is sent whole, and an empty one is still a
        // POST. Curl doesn't copy the data, so the body has to outlive the transfer.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE, long(body->size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body->data());
    }
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &answer.body);
    // The plus turns the lambda into a plain function pointer, which a variadic function needs.
    // Returning less than count would make curl abort the transfer.
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t count, std::string* text) {
            text->append(bytes, count);
            return count;
        });
    long status = 0;
    // After a failure the status stays 0, even if part of a body has arrived.
    if (Perform(curl, m_unthreadedServer))
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    answer.status = int(status);
    // Curl only keeps a pointer to the list, so it can't be freed before the transfer is over.
    curl_slist_free_all(list);
    curl_easy_cleanup(curl);
    return answer;
}

WireClient::Answer WireClient::Post(const std::string& path, const std::string& body,
                                    std::vector<std::string> headers) const
{
    if (!token.empty())
        headers.push_back("Auth-Token: " + token);
    return Transfer(path, &body, headers);
}

std::vector<std::string> WireClient::Signature(const std::string& body, std::optional<int64_t> stamp) const
{
    // Shared by all clients and atomic, so no two signatures get the same automatic stamp. The
    // first is 1700000000001. A stamp that the caller gives doesn't move the counter.
    static std::atomic<int64_t> lastStamp = 1'700'000'000'000;
    const std::string time = std::to_string(stamp ? *stamp : ++lastStamp);
    // The digest covers the exact bytes of the body, so the text that is signed must be the text
    // that is sent. Ask writes its JSON once for that reason.
    const std::string text = body + m_deployment["signingKey"].Text() + time;
    return {"utp: " + time, "Digest: " + engine::data::ToBase64(engine::data::Sha1(text))};
}

Json WireClient::Ask(const std::string& path, const Json& body, bool isSigned) const
{
    const std::string text = body.Write();
    const Answer answer = Post(path, text, isSigned ? Signature(text) : std::vector<std::string>());
    // The last part of the path names the member: "/api/login" reads "login".
    return Json::TryParse(answer.body)[path.substr(path.rfind('/') + 1)];
}

Json WireClient::SignIn(const Json& body)
{
    const Json reply = Ask("/api/login", body, false);
    player = reply["plr"]["uky"].Int();
    token = reply["plr"]["lTn"].Text();
    return reply;
}

WireSocket::WireSocket(LocalServer& server, int port)
    : m_server(server), m_socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(uint16_t(port));
    const int on = 1;
    // Sends small frames at once instead of holding them back to be joined with later ones.
    setsockopt(m_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    EXPECT_EQ(connect(m_socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
}

WireSocket::~WireSocket()
{
    close(m_socket);
}

// Only frames sent here are counted. Bytes that go out through SendBytes alone are not awaited by
// ReadAll.
void WireSocket::Send(std::string_view message)
{
    const std::string frame = Frame(message);
    EXPECT_EQ(SendBytes(frame), frame.size());
    ++m_framesSent;
}

size_t WireSocket::SendBytes(std::string_view bytes)
{
    // An error counts as zero bytes taken. The flags keep a closed connection from raising a
    // signal that would end the process, and a full buffer from blocking the thread that may also
    // have to run the server.
    return size_t(
        std::max<ssize_t>(0, send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT)));
}

std::string WireSocket::Read(int milliseconds)
{
    const Beside beside(m_server.HasOwnThread() ? nullptr : &m_server);
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
    while (true) {
        // Reads the length that Frame writes. The casts keep bytes from 128 up from turning
        // negative. With fewer than two bytes the size is 0, and the next check fails as it
        // should.
        const size_t size = m_input.size() < 2 ? 0 : size_t(uint8_t(m_input[0]) << 8 | uint8_t(m_input[1]));
        if (m_input.size() >= 2 + size) {
            const std::string message = m_input.substr(2, size);
            m_input.erase(0, 2 + size);
            ++m_framesRead;
            return message;
        }
        if (!m_server.HasOwnThread())
            m_server.Serve();
        pollfd polled{m_socket, POLLIN, 0};
        // The deadline is checked only when nothing is ready, so data that has already arrived is
        // read first. A wait of 0 milliseconds polls without pausing.
        if (poll(&polled, 1, std::min(milliseconds, 1)) > 0) {
            char bytes[4096];
            const ssize_t count = recv(m_socket, bytes, sizeof bytes, 0);
            // Zero means that the other side has closed the connection, and a negative count is an
            // error. Both end the reading.
            if (count <= 0)
                return "closed";
            m_input.append(bytes, size_t(count));
        } else if (std::chrono::steady_clock::now() >= end) {
            return "silence";
        }
    }
}

std::vector<std::string> WireSocket::ReadAll()
{
    // Covers the whole loop. The ones that Read makes find the default distances and restore just
    // those.
    const Beside beside(&m_server);
    constexpr int mostTries = 5000; // of a millisecond each
    std::vector<std::string> messages;
    // Only silent tries count, so a long run of messages doesn't use up the limit.
    for (int tries = 0; tries < mostTries;) {
        m_server.Serve();
        const auto sockets = m_server.Traffic().sockets;
        const auto own = std::ranges::find(sockets, LocalPort(), &GameSocket::Traffic::peerPort);
        // Done when the server has received every frame sent here, and this side has read every
        // frame the server sent.
        if (own != sockets.end() && own->framesReceived >= m_framesSent && own->framesSent <= m_framesRead)
            break;
        const std::string message = Read(1);
        if (message == "closed")
            break;
        if (message == "silence")
            ++tries;
        else
            messages.push_back(message);
    }
    return messages;
}

// The system chooses this port when the socket connects. The server knows it as the peer's port,
// which is how ReadAll finds its own connection.
int WireSocket::LocalPort() const
{
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

std::string WireSocket::Frame(std::string_view message)
{
    // The length goes first, high byte first: 300 becomes the bytes 1 and 44. Two bytes allow for
    // 65535 at most.
    std::string frame{char(message.size() >> 8), char(message.size() & 0xFF)};
    return frame.append(message);
}

}
