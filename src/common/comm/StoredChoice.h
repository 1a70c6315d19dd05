#pragma once

#include "foundation/Query.h"
#include "foundation/SignIn.h"

namespace common {

// Tells the server of something that the player chooses again and again, such as a name. One request runs at
// a time, and the newest choice follows it, so that the server ends with that. If the server does not take
// it, the player gets back what the server has.
class StoredChoice final : public Owner {
public:
    // Brings an earlier choice back, and tells the player so.
    using Return = std::function<void()>;
    // `remember` returns the way back to the present choice.
    explicit StoredChoice(std::function<Return()> remember) : m_remember(std::move(remember)) {}

    void OnLogin() { m_return = m_remember(); } // The server has the present choice.
    // Makes the request when it is sent.
    using Request = std::function<foundation::RequestSignature()>;
    void Send(Request request);

private:
    std::function<Return()> m_remember;
    Return m_return; // to what the server has
    Request m_newest;
    foundation::SignIn m_chosenIn;
    bool m_isSending = false;
    bool m_hasChanged = false; // since the request was sent
};

}
