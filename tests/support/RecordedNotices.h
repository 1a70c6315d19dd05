/*
 * Claims the instance of ServerNotices and reduces notices to short words, which Record appends to
 * the caller's string with a space after each. Two of them may read "banned 50 coins missing ".
 */
#pragma once

#include "common/comm/ServerNotices.h"

// Appends the servers' notices to a text instead of showing popups.
class RecordedNotices final : public engine::Owner, public common::ServerNotices {
public:
    explicit RecordedNotices(std::string& text) : m_text(text) { ClaimInstance(); }

    void ShowDisconnected(common::Command::Reason reason) override { Record(engine::NameOf(reason)); }
    void ShowBanned() override { Record("banned"); }
    void ShowGameServerError(const std::string& code) override { Record("error " + code + ","); }
    void ShowInsufficientFunds(int64_t coins) override { Record(std::to_string(coins) + " coins missing"); }
    void ShowNetworkError(std::function<void()> action, const std::string&,
                          const std::string& button) override
    {
        // If this throws, buttonAction keeps its earlier value.
        Record(button);
        buttonAction = std::move(action);
    }

    std::function<void()> buttonAction; // of the last network error
    bool fails = false;                 // every notice throws

private:
    void Record(const std::string& notice)
    {
        // Checked before the append, so a failing notice leaves no trace in the text.
        if (fails)
            throw engine::Error("no such popup");
        m_text += notice + " ";
    }

    // Belongs to the caller and must outlive this object.
    std::string& m_text;
};
