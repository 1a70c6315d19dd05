#pragma once

#include "common/comm/RestClient.h"

namespace common {

// Asks a backend, and after each failure once more, until the server has answered or the player has signed in
// again. The pauses between the attempts grow, and the player reads nothing of it. The request's callback
// runs after each attempt.
//
//     UntilAnswered(main->GetRestClient(), ContestCommands::GetContests().Then(this, &Contests::OnContests));
Task<> UntilAnswered(RestClient& backend, RequestSignature question);

}
