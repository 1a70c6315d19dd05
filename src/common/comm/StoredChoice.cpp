#include "common/comm/StoredChoice.h"

#include "common/comm/CommManager.h"

namespace common {

void StoredChoice::Send(Request request)
{
    m_newest = std::move(request);
    m_chosenIn = {};
    m_hasChanged = m_isSending;
    if (std::exchange(m_isSending, true))
        return;
    const auto answered = [this](bool, const Json&) {
        m_isSending = false;
        if (m_hasChanged && m_chosenIn.IsOfPresentPlayer())
            Send(m_newest);
    };
    RequestSignature sent = m_newest().Then(this, answered);
    sent.tryAgain = WhileAlive(this, [this] { Send(m_newest); });
    CommManager::Instance()->SendRequest(std::move(sent));
}

}
