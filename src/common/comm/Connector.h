#pragma once

#include "common/comm/Codec.h"
#include "engine/core/Event.h"

#include <functional>
#include <string>

namespace common {

class CommandsManager;

// Sends messages to the game server, and hands received ones to the CommandsManager once a frame. A derived
// class supplies the transport; the game uses SocketConnectorV2.
class Connector {
public:
    using ConnectCallback = std::function<void(bool success)>;

    explicit Connector(CommandsManager& commands) : m_commandsManager(commands) {}
    virtual ~Connector() = default;

    // Ends an earlier connection, whose callback is forgotten. The callback runs inside a later OnUpdate.
    void Connect(const std::string& host, int port, ConnectCallback callback);
    void Disconnect();
    virtual bool IsConnected() const = 0;
    // A message that can't be sent is logged and dropped.
    virtual void Send(const MMessage& message) = 0;
    virtual void OnUpdate() = 0;

    // For testers: after `false`, attempts go to a host that does not exist.
    void ModifyHostName(bool useOriginal) { m_usesOriginalHost = useOriginal; }

    Event<> ClientConnected; // after the callback, unless that has ended the connection
    Event<> ClientClosed;    // by the server or the network
    Event<> ClientSentDone;

    bool showMessageDebug = true; // each message goes into the log

protected:
    virtual void Open() = 0;
    virtual void Close() = 0;
    virtual const char* Name() const = 0; // for the log

    // The transport reports through these. All except ReportSent run code that may disconnect or reconnect.
    void ReportConnected();
    void ReportClosed(); // An attempt that is still in progress has failed.
    void ReportSent(const MMessage& message);
    void Dispatch(std::string_view payload, double age = 0); // in seconds, since it arrived

    std::string m_host;
    int m_port = 0;
    int m_connection = 0; // It changes whenever a connection is ended or begun.

private:
    void LogMessage(std::string_view direction, const MMessage& message) const;

    CommandsManager& m_commandsManager;
    ConnectCallback m_connectCallback;
    bool m_usesOriginalHost = true;
};

}
