/*
 * Keeps one request under way and remembers just the newest of those that come meanwhile: of
 * choices A, B and C made in quick succession, A and C are sent.
 */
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
    // The way back is taken when the request leaves, so the choice must already be in place when
    // Send is called. It becomes m_return once the server has stored it.
    const auto answered = [this, toThis = m_remember()](const Outcome<bool>& stored) {
        m_isSending = false;
        if (!m_chosenIn.IsOfPresentPlayer())
            return;
        if (stored)
            m_return = toThis;
        if (m_hasChanged)
            Send(m_newest);
        else if (!stored && m_return)
            m_return();
    };
    const Query<bool> query{m_newest(), [](const Json&) { return true; }};
    CommManager::Instance()->SendRequest(query.Then(this, answered));
}

}
