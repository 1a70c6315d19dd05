#pragma once

#include "features/framework/content/TablePlanConfigModel.h"
#include "features/framework/host/TollgroveFeatureCommand.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

// Hands what the messages with one code say to a handler. One that can't be read is an error, like a refusal.
template <class Result>
class FeatureMessage : public TollgroveFeatureCommand<Result> {
public:
    using Parser = Result (*)(const MMessage&);
    using DataHandler = Callback<const Result&>;
    using ErrorHandler = Callback<const std::string&, const std::string&>; // takes the code and the reason

    FeatureMessage(const Ref<ICommsGameAdapter>& comms, std::string code, Parser parse, DataHandler onData,
                   ErrorHandler onError)
        : TollgroveFeatureCommand<Result>(comms),
          m_code(std::move(code)),
          m_parse(parse),
          m_onData(std::move(onData)),
          m_onError(std::move(onError))
    {
    }

    std::string Code() const override { return m_code; }
    void Execute(const MMessage& message) override
    {
        try {
            TollgroveFeatureCommand<Result>::Execute(message);
        } catch (const Error& unreadable) {
            OnErrorReceived(unreadable.what());
        }
    }

protected:
    Result ParseData(const MMessage& message) const override { return m_parse(message); }
    void OnDataReceived(const Result& result) override { m_onData(result); }
    void OnErrorReceived(const std::string& error) override { m_onError(m_code, error); }

private:
    std::string m_code;
    Parser m_parse;
    DataHandler m_onData;
    ErrorHandler m_onError;
};

// A message that the server sends by itself has no status.
template <class Result>
class FeatureNotice final : public FeatureMessage<Result> {
    using FeatureMessage<Result>::FeatureMessage;
    int StatusOf(const MMessage&) const override { return 0; }
};

// The tables at which a feature gives its items. Without them the feature goes on, so an error is only
// logged.
class FeatureTables final : public FeatureMessage<TablePlanConfigModel> {
    using FeatureMessage::FeatureMessage;
    void OnErrorReceived(const std::string& error) override
    {
        TollgroveLogger::ErrorFormat("{0}: {1}", Code(), error);
    }
};

// The base of what a feature exchanges with the game server, for a host that carries its features' traffic
// there. The card game's features ask their services instead.
//
//     RaceSocketComms::RaceSocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
//     {
//         Receive("R1", RaceParser::ParsePlanCommand, OnPlanMessageReceived);
//         Receive<FeatureNotice>("R2", RaceParser::ParseAwardCommand, OnAwardDataReceived);
//     }
class FeatureSocketComms : public Owner {
public:
    // Carries the message's code and the reason.
    Event<const std::string&, const std::string&> OnErrorReceived;

protected:
    explicit FeatureSocketComms(const Ref<ICommsGameAdapter>& comms) : m_comms(comms) {}

    template <template <class> class Kind = FeatureMessage, class Result, class Argument>
    void Receive(const char* code, Result (*parse)(const MMessage&), const Event<Argument>& received)
    {
        ReceiveAs<Kind<Result>>(code, parse, received);
    }
    // The host keeps the messages' handlers, perhaps longer than the feature exists.
    template <class Message, class Result, class Argument>
    void ReceiveAs(const char* code, Result (*parse)(const MMessage&), const Event<Argument>& received)
    {
        const auto onData = [&received](const Result& result) { received.RaiseUnguarded(result); };
        const auto onError = [this](const auto& of, const auto& reason) {
            OnErrorReceived.Raise(of, reason);
        };
        m_comms->RegisterCommand(std::make_shared<Message>(m_comms, code, parse,
                                                           typename Message::DataHandler(this, onData),
                                                           typename Message::ErrorHandler(this, onError)));
    }
    void Send(const MMessage& message) const { m_comms->SendMessage(message); }

private:
    Ref<ICommsGameAdapter> m_comms;
};

// The requests of a feature's testers begin with the number of an action, which changes the player's state on
// the server. The answer is only logged.
class FeatureDebugCommand : public Command {
public:
    QueueTypes QueueType() const override { return QueueTypes::None; }
    void Execute(const MMessage& message) override
    {
        TollgroveLogger::InfoFormat("{0}: status: {1}", Code(), message.GetInt(0));
    }

protected:
    static CompositeParam List(const std::vector<int>& values)
    {
        return CompositeParam(std::vector<Param>(values.begin(), values.end()));
    }
};

}
