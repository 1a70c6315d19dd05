#include "engine/device/AccountSignIn.h"

namespace engine::device {

void LocalAccountSignIn::SignIn(Answer answer)
{
    const auto account = IsFailing() ? std::nullopt : m_account;
    const Result result{account, account ? "" : "No account service is connected on this machine"};
    Later(this, [answer = std::move(answer), result] { answer(result); });
}

}
