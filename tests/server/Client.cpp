/*
 * Asks the local server for things the way a client would, over HTTP and over the game socket.
 * Requests end in Transfer; Ask adds the signature and picks the answer, and SignIn has to come
 * first where a token is needed, as Post sends it from then on. Line puts a two-byte length before
 * a message and reads answers in the same form.
 */
#include "server/Client.h"

#include "engine/data/Crypto.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server {

Client::Answer Client::Transfer(const std::string& path, const std::string* body,
                                const std::vector<std::string>& headers) const
{
    const std::string api = m_deployment["main"]["url"].Text();
    const std::string url = api.substr(0, api.rfind('/')) + path;
    Answer answer;
    CURL* curl = curl_easy_init();
    curl_slist* list = nullptr;
    for (const std::string& header : headers)
        list = curl_slist_append(list, header.c_str());
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    // Keeps curl from resolving dots in the path, so the server sees it as written.
    curl_easy_setopt(curl, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, list);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "gzip");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, 10L);
    if (body) {
        // The size lets the body contain zero bytes; curl doesn't copy the body, which has to last
        // until the transfer is over.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE, long(body->size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body->data());
    }
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &answer.body);
    // The plus turns the lambda into a function pointer, as a variadic call needs.
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t count, std::string* text) {
            text->append(bytes, count);
            return count;
        });
    long status = 0;
    // The status stays 0 when the transfer fails, for instance after ten seconds.
    if (curl_easy_perform(curl) == CURLE_OK)
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    answer.status = int(status);
    curl_slist_free_all(list);
    curl_easy_cleanup(curl);
    return answer;
}

Client::Answer Client::Post(const std::string& path, const std::string& body,
                            std::vector<std::string> headers) const
{
    if (!token.empty())
        headers.push_back("Auth-Token: " + token);
    return Transfer(path, &body, headers);
}

std::vector<std::string> Client::Signature(const std::string& body) const
{
    const std::string time = "1700000000123";
    const std::string text = body + m_deployment["signingKey"].Text() + time;
    return {"utp: " + time, "Digest: " + engine::data::ToBase64(engine::data::Sha1(text))};
}

Json Client::Ask(const std::string& path, const Json& body, bool isSigned) const
{
    // Written once, since the signature holds only for the very bytes that are sent.
    const std::string text = body.Write();
    const Answer answer = Post(path, text, isSigned ? Signature(text) : std::vector<std::string>());
    // For "/api/login" this picks the member "login".
    return Json::TryParse(answer.body)[path.substr(path.rfind('/') + 1)];
}

Json Client::SignIn(const Json& body)
{
    const Json reply = Ask("/api/login", body, false);
    player = reply["plr"]["uky"].Int();
    token = reply["plr"]["lTn"].Text();
    return reply;
}

Line::Line(const LocalServer& server) : m_socket(socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(uint16_t(server.Deployment()["game"]["port"].Int()));
    EXPECT_EQ(connect(m_socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
}

Line::~Line()
{
    close(m_socket);
}

void Line::SendBytes(std::string_view bytes)
{
    // MSG_NOSIGNAL makes a closed line an error to report here; otherwise SIGPIPE could end the
    // tests.
    EXPECT_EQ(send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL), ssize_t(bytes.size()));
}

std::string Line::Read(int milliseconds)
{
    pollfd polled{m_socket, POLLIN, 0};
    if (poll(&polled, 1, milliseconds) <= 0)
        return "silence";
    uint8_t header[2];
    if (recv(m_socket, header, 2, MSG_WAITALL) != 2)
        return "closed";
    // The high byte comes first: 1 and 44 give 256 + 44 = 300.
    std::string message(size_t(header[0] << 8 | header[1]), '\0');
    if (recv(m_socket, message.data(), message.size(), MSG_WAITALL) != ssize_t(message.size()))
        return "closed";
    return message;
}

std::string Line::Frame(std::string_view message)
{
    // Two bytes hold lengths up to 65,535; 300 becomes 1 and 44.
    std::string frame{char(message.size() >> 8), char(message.size() & 0xFF)};
    return frame.append(message);
}

}
