#include "engine/device/AccountSignIn.h"

#include "engine/core/Jobs.h"

namespace engine::device {

void LocalAccountSignIn::SignIn(Answer answer)
{
    const Result result{m_account, m_account ? "" : "No account service is connected on this machine"};
    Post(WhileAlive(this, [answer = std::move(answer), result] { answer(result); }));
}

}
