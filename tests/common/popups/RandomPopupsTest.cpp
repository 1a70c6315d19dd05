// Random requests, clicks and removals. Whatever happens, one popup takes input, and none is lost or left
// over.
#include "common/popups/PopupTest.h"

#include "common/popups/LoadingAssetPopup.h"
#include "engine/data/Random.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

using namespace engine;
using namespace common;

namespace randomPopupsTest {

// What has become of a request.
struct Story {
    std::string name;
    bool mustBeRead = false;
    bool isRead = false;
    bool mayEndUntold = false; // cancelled, or destroyed by somebody else
    int shown = 0;
    int closed = 0;
};

// Writes what happens to it into a story that the test shares and still reads once the popup is
// gone. The callback in Ask has to set the story before Show or OnClose runs, as both write to it.
class WatchedPopup final : public PopupBase {
    COMPONENT(WatchedPopup)

public:
    void Show(PopupManager* manager) override
    {
        ++story->shown;
        PopupBase::Show(manager);
    }
    void OnClose() override
    {
        // Being closed counts as read if the popup is in front at that moment. This is noted
        // before the base class does its part of the closing, which could change the answer.
        story->isRead |= IsInFront();
        PopupBase::OnClose();
    }
    bool MayStayVisible() const override { return mayStayVisible; }

    std::shared_ptr<Story> story;
    bool mayStayVisible = true;
};
REGISTER_COMPONENT(WatchedPopup)

class Sequence final : public PopupTest {
public:
    explicit Sequence(int seed) : m_random(uint64_t(seed)) {}

    void TestBody() override
    {
        for (int i = 0; i < 40; ++i) {
            Act();
            // Three of the six entries are 0, so about half the rounds go on after a single step,
            // with animations still under way.
            m_world.Run(std::array{0., 0., 0., 0.1, 0.3, 1.}[size_t(m_random.Next(6))]);
            m_world.Step();
            CheckScreen();
        }
        CloseAll();
        for (const auto& story : m_stories)
            Check(*story);
        EXPECT_TRUE(m_manager->Object()->GetAllBelow<WatchedPopup>().empty());
        for (const std::string& line : HasFailure() ? m_console : std::vector<std::string>())
            std::cout << line << "\n";
    }

private:
    void Ask(int depth = 0)
    {
        // A draw of -1 makes a request that names no mode.
        const int mode = m_random.Next(-1, int(AddMode::Offer) + 1);
        const auto story = std::make_shared<Story>(std::to_string(m_stories.size()), m_random.Next(4) == 0);
        m_stories.push_back(story);
        const bool mayStayVisible = m_random.Next(4) > 0;
        // The depth bounds the chains: a request from Act has depth 0, one that comes out of it 1
        // and the next 2, which asks for nothing more.
        const bool asksWhenFilled = depth < 2 && m_random.Next(12) == 0;
        const bool asksWhenClosed = depth < 2 && m_random.Next(5) == 0;
        const auto closed = [=, this] {
            // Each closing is counted, but just the first may ask again, so a popup closed twice
            // does not start two further requests.
            if (++story->closed == 1 && asksWhenClosed)
                Ask(depth + 1);
        };
        m_manager->AddPopupToQueue(m_view, mode < 0 ? std::nullopt : std::optional(AddMode(mode)),
                                   Unowned(closed), false, [=, this](const Ref<SceneObject>& object) {
                                       object->SetName(story->name);
                                       const auto popup = object->Get<WatchedPopup>();
                                       popup->story = story;
                                       popup->mustBeRead = story->mustBeRead;
                                       popup->mayStayVisible = mayStayVisible;
                                       if (asksWhenFilled)
                                           Ask(depth + 1);
                                   });
    }

    void Act()
    {
        const int choice = m_random.Next(40);
        if (choice < 20)
            return Ask();
        if (choice < 25)
            return PressBack();
        if (choice < 28)
            return m_manager->HidePopup();
        if (choice < 30)
            return m_manager->ShowLoadingAssetPopup({}, AddMode(m_random.Next(2)));
        if (choice < 32)
            return m_manager->CloseLoading(false);
        if (choice < 34) {
            bool& isSearching = GameServerManager::Instance()->connected;
            isSearching = !isSearching;
            return;
        }
        const auto popups = m_manager->Object()->GetAllBelow<WatchedPopup>();
        if (choice < 36 && !popups.empty()) {
            const auto popup = popups[size_t(m_random.Next(int(popups.size())))];
            popup->story->isRead = true;
            // A popup destroyed before its first showing may leave both counts at 0, which Check
            // would take for a loss. One that is withdrawn gets no such excuse: if it was not
            // shown, its closing must still be told.
            popup->story->mayEndUntold |= choice == 34;
            return choice == 34 ? popup->Object()->Destroy() : m_manager->Withdraw(popup);
        }
        if (choice == 36)
            m_manager->RemoveAllPopups();
        else if (choice == 37)
            m_manager->EndPopups<WatchedPopup>();
        else if (choice == 38)
            m_manager->EndPopups();
        else if (choice == 39)
            m_manager->AddPopupToQueue("DisconnectPopup", AddMode::ShowAndRemove);
        // Requests not shown so far may be dropped without a word; this gives no excuse to those
        // already shown.
        for (const auto& story : m_stories)
            story->mayEndUntold |= story->shown == 0;
    }

    void CheckScreen() const
    {
        const auto open = m_manager->GetOpenPopup();
        // While the open popup closes, no popup may take input, and others may already be in
        // sight, so the alpha check lets them pass.
        const bool isClosing = open && open->IsClosing();
        for (const auto& popup : m_manager->Object()->GetAllBelow<WatchedPopup>()) {
            const auto group = popup->Get<ui::CanvasGroup>();
            const bool maySee = popup == open || popup == m_manager->GetBasePopup() || isClosing;
            EXPECT_EQ(group->TakesInput(), popup == open && !isClosing) << popup->story->name;
            EXPECT_TRUE(maySee || group->Alpha() == 0) << popup->story->name << " is in sight";
        }
        EXPECT_EQ(m_manager->Get<ui::Image>()->IsEnabled(), m_manager->IsPopupShown());
        EXPECT_EQ(m_manager->Get<ui::CanvasGroup>()->TakesInput(), m_manager->IsPopupShown());
    }

    // The player comes back to the lobby and closes everything that is shown, also the news.
    void CloseAll()
    {
        GameServerManager::Instance()->connected = false;
        // Ends after three rounds in a row without a popup, since a closing may bring up the next
        // request. At half a second a round, 300 tries give 150 seconds before the test counts as
        // stuck.
        for (int quiet = 0, tries = 0; quiet < 3; ++tries) {
            ASSERT_LT(tries, 300) << "something is stuck";
            if (m_manager->IsSessionLost())
                m_manager->EndPopups<WatchedPopup>();
            m_manager->CloseLoading(false);
            PressBack();
            m_world.Run(0.5);
            CheckScreen();
            quiet = m_manager->IsPopupShown() ? 0 : quiet + 1;
        }
    }

    static void Check(const Story& story)
    {
        // A request that was not shown is lost if nobody was told of its closing. One that was
        // shown is lost if it had to be read and was not.
        const bool isLost = story.shown == 0 ? story.closed == 0 : story.mustBeRead && !story.isRead;
        EXPECT_TRUE(!isLost || story.mayEndUntold) << story.name << " was lost";
        EXPECT_TRUE(story.closed > 0 || story.isRead || story.mayEndUntold) << story.name << " ended untold";
        // One closing is fine without a showing, as for a request withdrawn early: 0 shown and 1
        // closed pass, 0 and 2 fail.
        EXPECT_LE(story.closed, std::max(1, story.shown)) << story.name;
    }

    const TemplatePointer m_view = Write("<object><Canvas/><CanvasGroup/><WatchedPopup/></object>");
    std::vector<std::shared_ptr<Story>> m_stories;
    data::Random m_random;
};

TEST(RandomPopupsTest, LeaveNothingBehind)
{
    // Each seed gets a fixture of its own, destroyed before the next begins. The loop stops at the
    // first seed that fails, so the trace and the printed console belong to that one.
    for (int seed = 1; seed <= 300 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Sequence(seed).TestBody();
    }
}

}
