#pragma once

#include "features/framework/content/FeatureModels.h"
#include "features/framework/content/TollgroveRemoteAssetManager.h"
#include "features/framework/host/TollgroveRestClient.h"
#include "features/framework/util/FeatureTimer.h"
#include "features/framework/views/BaseLounge.h"
#include "foundation/NextQuestion.h"
#include "foundation/Query.h"

namespace features::framework {

class FeatureController;

// The feature's views take no input while one of these exists. Its holder only waits for the feature's
// requests, which say so themselves, and for what the screen shows.
class InteractionLock {
public:
    explicit InteractionLock(const Ref<FeatureController>& controller);
    ~InteractionLock();
    InteractionLock(const InteractionLock&) = delete;

private:
    Ref<FeatureController> m_controller;
};

// The base of the controllers of features with a screen of their own. It opens the screen, finds the views on
// it, sends the feature's requests and leaves the screen, and each of these comes to an end in every case:
//
// - A request that only reads is repeated. If it fails for good, Refresh is called later, until the server
//   has answered.
// - What belongs to a plan ends with it. At its end, and when the server names another one, the present
//   turn is played out, nothing new begins, and the screen closes.
// - An opening ends when one of its requests fails, and when the player cancels it.
// - If an answer takes long that the player waits for, the player is told, and can leave the screen. An
//   action goes on.
// - When the server says that there is no plan, the feature has closed. The player reads so, and the feature
//   closes in the lobby too.
//
//     Task<> BingoController::DrawBalls()
//     {
//         const auto lock = LockInteraction();
//         const auto balls = co_await Send(BingoCommands::DrawBalls());
//         if (!balls)
//             co_return; // the player has been told
//         ...
//     }
class FeatureController : public Owner, public IBaseLoungeController {
public:
    // The host knows the feature by its name, which also appears in error texts. The URL is that of the
    // backend with the feature's service.
    FeatureController(const GameAdapters& host, std::string name, std::string restClientHost);

    Event<> OnClosePrompt; // the screen closes, whoever closes it
    Event<> OnInteractableChanged;
    Event<const std::string&, const std::string&> OnErrorMessage; // carries the command and the error

    // Returns whether the screen has opened. A screen that is open or opening is not opened again.
    Task<bool> OpenPopup(TollgrovePopupAddMode addMode = TollgrovePopupAddMode::AddToQueueEnd);
    // Opens the feature's explanation over whatever is open.
    Task<bool> OpenInfo(TollgrovePopupAddMode addMode = TollgrovePopupAddMode::ShowImmediatelyOverCurrent);
    void CancelOpening(); // while the screen or the explanation loads
    bool IsOpen() const { return m_isOpen; }
    // Returns the host's popup with the feature's screen, also while it closes, and else null.
    Ref<SceneObject> Screen() const { return m_popup ? m_popup->GameObject() : nullptr; }
    void ExitFeature() override;
    // Asks the server for the offers to a player who lacks something. The feature is locked until the answer
    // is there or the player has left. Returns whether the player is still waiting for an offer.
    Task<bool> FetchOffers(marketing::Event event, int64_t missing);

    bool IsInteractable() const override { return m_locks == 0 && !m_isPlanEnding; }
    bool IsExplaining() const { return bool(m_info); } // on top of the screen
    // Finds a view on the screen by its class or interface, also in the world that the screen shows. Returns
    // null, with a log message, if there is none.
    template <class View>
    Ref<View> GetSubView(bool includeInactive = false) const
    {
        const auto view = m_popup ? m_popup->GameObject()->GetBelow<View>(includeInactive) : Ref<View>();
        if (!view)
            ReportMissingView(typeid(View));
        return view;
    }

    Ref<TollgroveBaseFeature> BaseFeature() const override { return m_baseFeature.get(); }
    // Returns the sprite of that name in the downloaded skin, or else the shipped one.
    SpritePointer GetSprite(const std::string& name, const SpritePointer& shipped) const;

protected:
    // --- The plan, without which the feature is closed.
    // Asks the server for the plan and the player's progress.
    virtual Task<> Refresh() = 0;
    // Takes each plan that the server names, before the feature's model does. Calls Refresh when the plan
    // begins, and after its end.
    Task<> TakePlan(int64_t id, FeatureDates dates);
    virtual void ForgetPlan() = 0;                 // It has ended, and the screen has closed.
    virtual std::string ClosedMessage() const = 0; // for the player who is there then, or who comes later
    // The end of a plan takes the screen away, so a prize that waits there is collected in the last seconds.
    virtual void CollectWaitingPrize() {} // does nothing if the screen shows none
    // A feature whose screen outlives its plan, such as a race with its result, sets these itself.
    std::optional<int64_t> m_plan; // the id of the one that the server has named last, until its end
    foundation::NextQuestion m_nextPlan{[this] { m_question = AskForPlan(); }};

    // --- The steps of an opening, in this order. An Error in one of them ends it, and so does a request that
    // fails meanwhile, except quietly.
    // Asks the server for what the screen shows. Returns whether there is something to open. If not, the
    // player reads the ClosedMessage.
    virtual Task<bool> PrepareScreen() = 0;
    virtual std::string SkinPath() const { return {}; } // empty if the screen has its own art
    virtual Task<TemplatePointer> FindScreen() = 0;
    virtual void FillScreen(const Ref<SceneObject>& content) = 0;

    virtual Task<TemplatePointer> FindInfo(); // throws an Error unless the feature has an explanation

    // The player has pressed the back key, and no explanation lies over the screen.
    virtual void OnBack() { ExitFeature(); }

    // Returns a list of the feature's views. Throws an Error if the host has none.
    template <class Container>
    Task<Ref<Container>> GetContentContainer()
    {
        constexpr double limit = 15;
        const auto host = Host().contentContainer;
        const auto container = co_await host->template GetContentContainer<Container>().Within(limit);
        if (!container)
            ThrowMissingContainer(Container::StaticClass());
        co_return container;
    }

    // Returns nullopt if the request has failed or its reply can't be read. OnErrorReceived has run then.
    template <class Result>
    Task<std::optional<Result>> Send(Query<Result> query)
    {
        const Response response = co_await Ask(query.request);
        std::optional<Result> result;
        std::string error = ErrorOf(response);
        try {
            if (response.Succeeded())
                result = query.ReadReply(response.reply);
        } catch (const Error& unreadable) {
            error = unreadable.what();
        }
        if (!result)
            OnRequestFailed(query.request, response, error);
        co_return result;
    }
    // For an answer that replaces what an open screen shows. That must not happen while the player's last
    // action is answered or shown, so the request is sent again afterwards.
    template <class Result>
    Task<std::optional<Result>> SendAtRest(Query<Result> query)
    {
        const auto isAtRest = [this] { return m_isOpen ? IsInteractable() : m_unansweredActions == 0; };
        std::optional<Result> result;
        do {
            co_await Until(isAtRest);
            result = co_await Send(query);
        } while (result && !isAtRest());
        co_return result;
    }

    // For the progress after a failed action, which the server may have carried out. The player goes on
    // meanwhile, so a failure of this is not told, and an answer of an earlier season is dropped.
    template <class Result>
    Task<std::optional<Result>> SendAfterFailure(Query<Result> query)
    {
        query.request.failsQuietly = true;
        const auto plan = m_plan;
        auto result = co_await SendAtRest(std::move(query));
        if (plan != m_plan)
            result.reset();
        co_return result;
    }

    [[nodiscard]] InteractionLock LockInteraction() { return InteractionLock(this); }

    // Waits for what the views show. It ends early if the screen closes or disappears behind a popup.
    Task<> UnlessClosed(Task<> sequence);

    // Closes an open screen because the plan has ended, and says so. An action that the end has overtaken
    // then fails without a message of its own.
    void CloseAtPlanEnd();

    // Informs the host and the views. The player reads why the first request has failed of those that keep
    // him waiting, which is while the feature is locked.
    virtual void OnErrorReceived(const std::string& command, const std::string& error, const Failure& why);
    virtual void ShowErrorMessage(const Failure& why);

    const GameAdapters& Host() const { return m_baseFeature->Host(); }

private:
    friend class InteractionLock;

    // Returns false if the opening was given up. Throws an Error if something went wrong.
    using Opening = Task<bool> (FeatureController::*)(TollgrovePopupAddMode addMode);
    Task<bool> ShowScreen(TollgrovePopupAddMode addMode);
    Task<bool> ShowInfo(TollgrovePopupAddMode addMode);
    Task<bool> Open(Opening show, TollgrovePopupAddMode addMode);

    Task<Response> Ask(RequestSignature request);
    void OnRequestFailed(const RequestSignature& request, const Response& response, const std::string& error);
    Task<> PlayPlanOut();
    void EndPlan();
    Routine AskForPlan();

    Task<> LoadSkin();
    Task<> FetchSkin(std::string path);
    void ShowOnTop(const TemplatePointer& info);
    void FillInfo(const Ref<SceneObject>& info, std::function<void()> close);
    void OnPopupClosed();
    void OnBackRequested();

    std::string ErrorOf(const Response& response) const;
    void ReportMissingView(const std::type_info& view) const;
    [[noreturn]] static void ThrowMissingContainer(const engine::ClassInfo& container);

    std::string m_name;
    std::unique_ptr<TollgroveBaseFeature> m_baseFeature;
    TollgroveRestClient m_client;
    TollgroveRemoteAssetManager m_assets;
    std::string m_skinPath; // of the skin that was loaded last, or is being loaded
    FeatureSkinPointer m_fetchedSkin;
    std::optional<Task<>> m_skinFetch;

    Ref<ITollgrovePopupRef> m_popup;
    Ref<SceneObject> m_info; // on top of the screen
    bool m_isOpen = false;
    std::optional<Task<bool>> m_opening;
    bool m_hasOpeningFailed = false;

    int m_locks = 0;
    bool m_isPlayerTold = false; // of an error since the feature was locked
    int m_unansweredActions = 0;
    int m_requestsUnderLock = 0; // sent during a lock, and not answered yet

    FeatureTimer m_planTimer;
    Routine m_question;
    double m_planRefusedAt = -1e9; // in real time
    bool m_isPlanEnding = false;
    bool m_collectsPrizes = true; // in the last seconds, unless the server fails then
};

}
