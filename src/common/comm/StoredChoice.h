#pragma once

#include "foundation/RequestSignature.h"
#include "foundation/SignIn.h"

namespace common {

// Tells the server of something that the player chooses again and again, such as a name. One request runs at
// a time, and the newest choice follows it, so that the server ends with that. If the server can't be
// reached, the button of the message sends the newest choice again.
class StoredChoice final : public Owner {
public:
    // Makes the request when it is sent.
    using Request = std::function<RequestSignature()>;
    void Send(Request request);

private:
    Request m_newest;
    foundation::SignIn m_chosenIn;
    bool m_isSending = false;
    bool m_hasChanged = false; // since the request was sent
};

}
