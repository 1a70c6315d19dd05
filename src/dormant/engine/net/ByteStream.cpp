/*
 * Lets libcurl set up a TCP or TLS connection and then carries raw bytes over it. Each Exchange
 * first advances the connecting, and once the state is Open it sends the queue and reads what is
 * there. A failed connect or read, or a close by the other side, goes through End, which records
 * the reason and frees the handles.
 */
#include "dormant/engine/net/ByteStream.h"

#include <curl/curl.h>

namespace engine::net {

namespace {

// Limits the work of one call when the server sends without a pause.
constexpr size_t mostBytesPerRead = 1 << 20;

long ResolveOption(ByteStream::Family family)
{
    return family == ByteStream::Family::IPv4   ? CURL_IPRESOLVE_V4
           : family == ByteStream::Family::IPv6 ? CURL_IPRESOLVE_V6
                                                : CURL_IPRESOLVE_WHATEVER;
}

}

std::string Authority(const std::string& host, int port)
{
    // A colon marks an IPv6 host: "::1" with port 80 gives "[::1]:80", while "localhost" gives
    // "localhost:80".
    return (host.find(':') == host.npos ? host : "[" + host + "]") + ":" + std::to_string(port);
}

// The connection lives only as long as its transfer stays in the multi handle.
struct ByteStream::Handles {
    ~Handles()
    {
        // The transfer must leave the multi handle before either is cleaned up.
        curl_multi_remove_handle(multi, transfer);
        curl_easy_cleanup(transfer);
        curl_multi_cleanup(multi);
    }

    CURL* const transfer = curl_easy_init(); // This also initialises the library.
    CURLM* const multi = curl_multi_init();
};

ByteStream::ByteStream(const std::string& host, int port, Options options)
    : m_handles(std::make_unique<Handles>())
{
    CURL* transfer = m_handles->transfer;
    const std::string address = (options.isSecure ? "https://" : "http://") + Authority(host, port);
    curl_easy_setopt(transfer, CURLOPT_URL, address.c_str());
    // The library stops after the TCP and TLS handshakes and leaves the connection to
    // curl_easy_send and curl_easy_recv.
    curl_easy_setopt(transfer, CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(transfer, CURLOPT_PROXY, "");
    curl_easy_setopt(transfer, CURLOPT_HTTP_VERSION,
                     long(CURL_HTTP_VERSION_1_1)); // TLS must not offer HTTP/2
    curl_easy_setopt(transfer, CURLOPT_IPRESOLVE, ResolveOption(options.family));
    curl_easy_setopt(transfer, CURLOPT_CONNECTTIMEOUT_MS, long(options.timeout * 1000));
    curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(transfer, CURLOPT_QUICK_EXIT, 1L); // never wait for a name server that doesn't answer
    if (curl_multi_add_handle(m_handles->multi, transfer) != CURLM_OK)
        End("The connection cannot be set up");
}

ByteStream::~ByteStream() = default;

std::string ByteStream::Exchange()
{
    // A connection that opens here is used in the same call.
    if (m_state == State::Connecting)
        ContinueConnecting();
    if (m_state != State::Open)
        return {};
    Flush();
    return Read();
}

void ByteStream::ContinueConnecting()
{
    int count = 0;
    curl_multi_perform(m_handles->multi, &count);
    // No message means that connecting is still under way.
    const CURLMsg* outcome = curl_multi_info_read(m_handles->multi, &count);
    if (!outcome)
        return;
    if (outcome->data.result == CURLE_OK)
        m_state = State::Open;
    else
        End(curl_easy_strerror(outcome->data.result));
}

void ByteStream::Flush()
{
    while (!m_outgoing.empty()) {
        size_t count = 0;
        const CURLcode code =
            curl_easy_send(m_handles->transfer, m_outgoing.data(), m_outgoing.size(), &count);
        // The socket takes no more for now, so the rest stays queued for the next Exchange.
        if (code == CURLE_AGAIN)
            return;
        // After a failure nothing can be sent any more, but there may still be something to read.
        m_outgoing.erase(0, code == CURLE_OK ? count : std::string::npos);
    }
}

std::string ByteStream::Read()
{
    std::string bytes;
    // The limit is checked before each read, so one call can return almost 16 KiB more than 1 MiB.
    // End changes the state and so stops the loop, while the bytes read before it are still
    // returned.
    while (m_state == State::Open && bytes.size() < mostBytesPerRead) {
        char buffer[16 << 10];
        size_t count = 0;
        const CURLcode code = curl_easy_recv(m_handles->transfer, buffer, sizeof buffer, &count);
        if (code == CURLE_AGAIN)
            break;
        if (code != CURLE_OK)
            End(curl_easy_strerror(code));
        else if (count == 0)
            End("The other side closed the connection");
        else
            bytes.append(buffer, count);
    }
    return bytes;
}

void ByteStream::End(std::string reason)
{
    m_state = State::Closed;
    m_closeReason = std::move(reason);
    // The handles are null from here on, so they may be used only while the state is Connecting or
    // Open.
    m_handles.reset();
}

}
