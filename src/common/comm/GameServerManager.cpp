/*
 * Keeps one connection to the game server alive. Once connected, CheckConnection has one ping
 * outstanding at a time; silence and a closed socket both end in OnConnectionLost, which starts
 * the attempts to reconnect. These are counted in m_connectAttempts, and it is the answer to a
 * ping, not the opened socket, that sets the count back to zero and so lets TellReconnected
 * announce the success. Errors sent by the server take a separate path, to the notices.
 */
#include "common/comm/GameServerManager.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/comm/CommandsBuilder.h"
#include "common/comm/ServerNotices.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Members.h"

#include <cmath>

namespace common {

namespace {

constexpr double slowThreshold = 3;
// What a slow line can hold back: the answer to a ping waits behind downloads that were sent before it.
constexpr double longestDelay = 30;
constexpr int64_t longestQueue = 1 << 20; // bytes
constexpr int connectAttempts = 3;
constexpr double betweenAttempts = 1;

}

REGISTER_COMPONENT(GameServerManager)

void GameServerManager::OnCreated()
{
    RegisterCommands();
    m_connector.ClientConnected.Add(this, &GameServerManager::OnConnected);
    m_connector.ClientClosed.Add(this, &GameServerManager::OnConnectionLost);
}

void GameServerManager::RegisterCommands()
{
    m_commandsManager.RegisterCommand("XX", QueueTypes::None, [this](const MMessage&) { OnAnswered(); });
    m_commandsManager.RegisterCommand("CG", QueueTypes::Other, [this](const MMessage& message) {
        if (message.GetString(0) == "0")
            Log("avatar(s) stored");
        else
            LogError("The server has not stored the bots' avatars: " + message.GetString(0));
        m_commandsManager.EnableCommandsQueue(QueueTypes::Other, "Execute");
    });
    for (int number = 1; number <= 9; ++number)
        m_commandsManager.RegisterCommand(Format("E{0}", number), QueueTypes::None,
                                          [this](const MMessage& message) { OnErrorReceived(message.code); });
}

GameServerManager::Address GameServerManager::ServerAddress()
{
    const auto settings = LocalDataController::Instance();
    const Deployment& deployment = Deployment::Current();
    const int port = settings->GetSettingAsInt("GameServerManagerPort", deployment.gamePort);
    // The cast keeps only 16 bits, so a port outside 0 to 65535 differs from its copy: 70000
    // becomes 4464, and the deployment's port is used instead.
    return {settings->GetSetting("MainGamerServerUrlOverride", deployment.gameHost),
            port == uint16_t(port) && port != 0 ? port : deployment.gamePort};
}

void GameServerManager::Connect(ConnectCallback callback)
{
    Disconnect();
    Open(std::move(callback));
}

void GameServerManager::Open(ConnectCallback callback)
{
    Close();
    const auto settings = LocalDataController::Instance();
    m_commandsManager.lockReleaseTime = settings->GetSettingAsInt("CommandsGameQueueReleaseTime", 10000);
    m_connector.showMessageDebug = settings->ShowMessageDebug();
    const auto [host, port] = ServerAddress();
    Log(Format("Connecting to the game server at {0}:{1}", host, port), Module::Comm);
    m_connector.Connect(host, port, [callback = std::move(callback)](bool success) {
        Log(success ? "Connected to the game server" : "The game server can't be reached", Module::Comm);
        if (callback)
            callback(success);
    });
}

void GameServerManager::OnConnected()
{
    connected = true;
    m_check = CheckConnection();
}

// Only now does an attempt to reconnect count as a success: the system also accepts connections for a server
// that is frozen.
void GameServerManager::OnAnswered()
{
    m_echoSentTime.reset();
    m_connectAttempts = 0;
}

void GameServerManager::Disconnect()
{
    // Clearing the count alone isn't enough: TellReconnected would take the zero for an answered
    // ping.
    m_reconnect.Stop();
    m_connectAttempts = 0;
    Close();
}

void GameServerManager::Close()
{
    if (connected)
        Log("Leaving the game server", Module::Comm);
    // This may run inside the check itself, by way of OnConnectionLost, which also relies on
    // m_check being empty afterwards.
    std::exchange(m_check, {}).Stop();
    m_echoSentTime.reset();
    m_connector.Disconnect();
    connected = false;
    m_commandsManager.ClearCommandsQueues();
}

Routine GameServerManager::CheckConnection()
{
    const int threshold =
        LocalDataController::Instance()->GetSettingAsInt("SocketConnectionDisconnectThreashold", 6);
    int64_t received = 0;
    int64_t receivedBeforeEcho = 0;
    for (;; co_await RealSeconds(1)) {
        const double now = Clock::RealNow();
        const int64_t receivedBefore = std::exchange(received, engine::net::HttpClient::BytesReceived());
        if (!m_echoSentTime) {
            // Rounded down, so the wait looks up to a second longer than it is. A ping sent at
            // 100.8 counts from 100: with checks one second apart and a threshold of 6, the line
            // is slow at 103.8 and given up at 106.8.
            m_echoSentTime = std::floor(now);
            receivedBeforeEcho = received;
            Send(CommandsBuilder::BuildEchoCommand(""));
            continue;
        }
        const double elapsed = now - *m_echoSentTime;
        Log(Format("Connection check, no response for: {0:0.0} seconds", elapsed));
        // Bytes that came in during the last second excuse a late answer, within both limits. At
        // 100,000 bytes a second the excuse holds for ten seconds and fails in the eleventh, when
        // 1,100,000 bytes exceed the 1,048,576 of longestQueue.
        const bool isHeldUp = received != receivedBefore && received - receivedBeforeEcho < longestQueue &&
                              elapsed < longestDelay;
        if (elapsed >= threshold && !isHeldUp)
            break;
        if (elapsed >= slowThreshold)
            SlowConnectionEvent.Raise();
    }

    Log(Format("Disconnect after {0} seconds passed since last echo", threshold), Module::Comm);
    OnConnectionLost();
}

void GameServerManager::OnConnectionLost()
{
    // A loss during an attempt only fails that attempt, so listeners don't get another `true`.
    if (IsAttemptingToReconnect())
        return OnReconnectEnded(false);
    SocketDisconnectedEvent.Raise(true);
    // A listener may have given up the match, or reconnected already.
    if (m_check.IsRunning())
        TryReconnecting();
}

void GameServerManager::TryReconnecting()
{
    m_reconnect.Stop();
    ++m_connectAttempts;
    Log(Format("Connecting again, attempt {0}", m_connectAttempts), Module::Comm);
    // Open, not Connect: Connect would set the count back to zero each time, and the attempts
    // would never run out.
    Open([this](bool success) { OnReconnectEnded(success); });
}

void GameServerManager::OnReconnectEnded(bool success)
{
    m_reconnect.Stop();
    if (success) {
        m_reconnect = TellReconnected();
    } else if (m_connectAttempts < connectAttempts) {
        m_reconnect = ReconnectLater();
    } else {
        // Failures of attempts 1 and 2 lead to another one; the third ends here. Disconnect comes
        // before the event, so that a listener that connects anew isn't cut off again.
        Disconnect();
        SocketDisconnectedEvent.Raise(false);
    }
}

Routine GameServerManager::ReconnectLater()
{
    co_await RealSeconds(betweenAttempts);
    TryReconnecting();
}

Routine GameServerManager::TellReconnected()
{
    co_await RealSeconds(betweenAttempts);
    const auto isAnswered = [this] { return !IsAttemptingToReconnect(); };
    // If no answer comes, CheckConnection fails the attempt, and OnReconnectEnded stops this wait
    // before the event is raised.
    co_await Until(isAnswered);
    SocketReconnectedEvent.Raise();
}

void GameServerManager::OnErrorReceived(const std::string& errorCode)
{
    LogError("Error received from server: " + errorCode);
    // A ban needs nothing further. Of the other codes, E5, E7 and E9 go to the LoggerController
    // instead of the error notice, and each code then reaches one of the handlers below, which a
    // derived class can replace.
    if (errorCode == "E8")
        return ServerNotices::Current().ShowBanned();
    const bool isSessionOver = errorCode == "E5" || errorCode == "E7" || errorCode == "E9";
    if (!isSessionOver)
        ServerNotices::Current().ShowGameServerError(errorCode);
    else if (const auto logger = LoggerController::Instance())
        logger->SendLogDataToServer("ForceDisconnect", errorCode, false);

    if (errorCode == "E7")
        HandleServerShutDown();
    else if (errorCode == "E9")
        HandleLoggedOutOrConnectedFromS2SError();
    else
        HandleLoggedOutOrConnectedFromAnotherDevice();
}

void GameServerManager::HandleLoggedOutOrConnectedFromAnotherDevice()
{
    ServerNotices::Current().ShowDisconnected(Command::Reason::SessionTimeOut);
}

void GameServerManager::HandleServerShutDown()
{
    ServerNotices::Current().ShowDisconnected(Command::Reason::SGDFullMaintenance);
}

void GameServerManager::HandleLoggedOutOrConnectedFromS2SError()
{
    ServerNotices::Current().ShowDisconnected(Command::Reason::S2SErrorDisconnected);
}

}
