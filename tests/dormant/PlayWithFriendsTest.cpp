/*
 * Sends encoded answers of the server through the command manager and checks what reaches the
 * controller for playing with friends. Decoder turns the text into a message, the registered
 * command picks its fields, and the controller's override writes them down. The controller is
 * never handed to the commands, which find it by themselves once it exists.
 */
#include "dormant/cardGames/social/CardGamesPlayWithFriendsController.h"
#include "dormant/cardGames/social/PlayWithFriendsCommands.h"

#include "common/comm/CommandsManager.h"
#include "engine/data/Format.h"

using common::Decoder;
using engine::data::Format;

namespace playWithFriendsTest {

// Turns the three answers under test into text. The other overrides do nothing or return zero, and
// exist so that the class can be created.
struct PrivateTables final : cardGames::CardGamesPlayWithFriendsController {
    void PlayWithFriendsAnswerArrived(int status, const std::string& code) override
    {
        heard = Format("code {0} {1}", status, code);
    }
    void ValidatePlayWithFriendsAnswerBack(int status, int table, const InviteData& invite) override
    {
        // An invitation may come without data of its own, so the pointer is checked before its
        // first field is read.
        heard = Format("invite {0} {1} {2}/{3}/{4} {5}", status, table, invite.userID, invite.nickName,
                       invite.facebookID, invite.userData ? invite.userData->GetString(0) : "none");
    }
    void CancelPlayWithGameAnswer(int status) override { heard = Format("cancel {0}", status); }

    void SetAlreadyShownChallengeProgress(int) override {}
    void SetAlreadyShownChallengeIndex(int) override {}
    int AlreadyShownChallengeProgress() const override { return 0; }
    int AlreadyShownChallengeIndex() const override { return 0; }
    int GetProgressToChallengeStart(int) const override { return 0; }
    void OnPWFChallengeCollect(const std::string&) override {}
    void ShowPlayWithFriendsPopup(bool, common::PopupManager::AddMode) override {}
    void PlayWithFriendsTableClicked(int, StatusCallback, TableMode) override {}
    void BuildPlayWithFriendsInitiate(int) override {}
    void PlayWithFriendsCodeEntered(const std::string&, StatusCallback) override {}
    void BuildPlayWithFriendsInvitationCode(StatusCallback) override {}
    void BackClickedOnSearchingWithFriends(common::Callback<bool>) override {}
    void OnBuyMoreVouchers() override {}

    std::string heard;
};

TEST(PlayWithFriends, PassesOnTheServersAnswers)
{
    common::CommandsManager commands;
    cardGames::RegisterPlayWithFriendsCommands(commands);
    // The command must cope with having no controller, which is why this runs before one is made.
    commands.ExecuteCommand(Decoder::Decode("CL{0}")); // Nobody listens yet.
    PrivateTables tables;
    // With status 0 the code is passed on, while status 1 brings "0" in its place. An invitation
    // with status 0 needs its table and sender: CK{0} alone calls nothing. With status 2 they may
    // be missing, and the controller gets table -1 and an empty invitation.
    const std::pair<const char*, const char*> cases[] = {
        {"CJ{0,ABC}", "code 0 ABC"},
        {"CJ{1,ABC}", "code 1 0"},
        {"CK{0,7,{12,Ann,f1,{x}}}", "invite 0 7 12/Ann/f1 x"},
        {"CK{0,7,{12,Ann,f1}}", "invite 0 7 12/Ann/f1 none"},
        {"CK{0}", ""},
        {"CK{2}", "invite 2 -1 // none"},
        {"CL{3}", "cancel 3"},
    };
    for (const auto& [message, expected] : cases) {
        // Cleared for each case, so that an answer which must not arrive shows as empty text and
        // not as the one before.
        tables.heard.clear();
        commands.ExecuteCommand(Decoder::Decode(message));
        EXPECT_EQ(tables.heard, expected) << message;
    }
}

}
