/*
 * Turns what a transport reports into a single answer to the connect callback, events for
 * listeners and commands for the CommandsManager. Connect and Disconnect change the connection's
 * number, by which ReportConnected learns whether the callback it ran has ended that connection.
 */
#include "common/comm/Connector.h"

#include "common/base/Log.h"
#include "common/comm/CommandsBuilder.h"
#include "common/comm/CommandsManager.h"
#include "engine/data/Format.h"
#include "foundation/HideSecrets.h"

namespace common {

// It comes and goes each second, and would fill a third of the log.
static bool IsEcho(const MMessage& message)
{
    return message.code == CommandsBuilder::BuildEchoCommand("").code;
}

// The card on top of the stock, which the player may not know yet.
static bool HoldsHiddenCard(const MMessage& message)
{
    return message.code == "C3" || message.code == "C4" || message.code == "C8";
}

void Connector::Connect(const std::string& host, int port, ConnectCallback callback)
{
    // This has to come first: it clears m_connectCallback, and would wipe out the new one if it
    // ran after the assignment.
    Disconnect();
    m_host = m_usesOriginalHost ? host : "XXX";
    m_port = port;
    m_connectCallback = std::move(callback);
    Open();
}

void Connector::Disconnect()
{
    ++m_connection;
    m_connectCallback = {};
    Close();
}

void Connector::ReportConnected()
{
    const int connection = m_connection;
    // The member is emptied before the call, so a callback that connects again can store its
    // successor. If it disconnects connection 5, m_connection becomes 6 and the event is left out.
    if (const auto callback = std::exchange(m_connectCallback, {}))
        callback(true);
    if (connection == m_connection)
        ClientConnected.Raise();
}

void Connector::ReportClosed()
{
    // A callback that is still stored means that the attempt never succeeded, so it alone hears of
    // the failure.
    if (const auto callback = std::exchange(m_connectCallback, {}))
        callback(false);
    else
        ClientClosed.Raise();
}

void Connector::LogMessage(std::string_view direction, const MMessage& message) const
{
    const std::string text = Format("{0} ({1}) Message {2}{3}", Name(), m_connection, direction, message);
    Log(foundation::HideSecrets(text), Module::Comm);
}

void Connector::ReportSent(const MMessage& message)
{
    if (showMessageDebug && !IsEcho(message))
        LogMessage("Sent: ", message);
    ClientSentDone.Raise();
}

void Connector::Dispatch(std::string_view payload, double age)
{
    // An Error out of ExecuteCommand ends here too, and doesn't reach the transport.
    try {
        const MMessage message = Decoder::Decode(payload);
        if (showMessageDebug && !IsEcho(message))
            LogMessage("Received:  ", HoldsHiddenCard(message) ? MMessage(message.code) : message);
        m_commandsManager.ExecuteCommand(message, age);
    } catch (const Error& error) {
        LogError(Format("Cannot read a message of {0} bytes: {1}", payload.size(), error.what()),
                 Module::Comm);
    }
}

}
