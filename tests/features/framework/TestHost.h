/*
 * Plays the game that hosts the features, so that tests can run them without real popups or a
 * login. A test sets the public fields to steer the answers and reads the counters and texts that
 * the calls leave behind. ShowOverlay makes the popup, which keeps the content it is given and
 * raises Closed when its object is destroyed.
 */
#pragma once

#include "features/framework/host/GameAdapter.h"

namespace features {

class TestPopup final : public Component, public ITollgrovePopupRef {
    COMPONENT(TestPopup)

public:
    void Close() override { FadeOut(); }
    void AddContent(const TemplatePointer& content) override { m_content = content->Make(Object()); }
    Ref<SceneObject> Content() const override { return m_content; }
    Ref<SceneObject> GameObject() const override { return Object(); }

protected:
    void OnDestroyed() override { Closed.Raise(); }

private:
    // Close returns at once while this runs on: the object lives two more seconds, and Closed is
    // raised only as it goes.
    Routine FadeOut()
    {
        co_await engine::Seconds(2);
        Object()->Destroy();
    }

    Ref<SceneObject> m_content;
};

// A host whose popups never wait. It records what the player would see.
class TestHost final : public GameAdapter {
    COMPONENT(TestHost)

public:
    TollgroveFeatureUserData GetUserData() override { return {.id = user}; }
    std::string GetLoginToken() override { return token; }
    std::string GetSigningKey() override { return "0123456789abcdef"; }
    std::string GetCdnBasePath() override { return {}; }
    void OnCommsError(const std::string& error) override { errors.push_back(error); }
    void OnSessionTakenOver() override {}
    void ShowMessagePopup(const std::string& message) override
    {
        ++messages;
        lastMessage = message;
    }
    void ShowLoading(const Callback<>& cancelled) override
    {
        ++loadingPopups;
        cancelLoading = cancelled;
    }
    // The count may fall below zero, so a close without a show also fails the check in
    // ShowOverlay.
    void CloseLoading() override { --loadingPopups; }
    Task<Ref<ITollgrovePopupRef>> ShowOverlay(TemplatePointer content, TollgrovePopupAddMode) override
    {
        EXPECT_EQ(loadingPopups, 0) << "the screen would wait for the loading popup";
        co_await engine::NextFrame();
        // Read after the wait, so a test can still set it while the screen is on its way.
        if (dropsScreens)
            co_return nullptr;
        popup = SceneObject::Make("Popup")->Add<TestPopup>();
        popup->AddContent(content);
        co_return Ref<ITollgrovePopupRef>(popup);
    }

    int user = 48213;
    std::string token = "t1";
    bool dropsScreens = false;
    Ref<TestPopup> popup;
    int loadingPopups = 0;
    int messages = 0;
    std::string lastMessage;
    std::vector<std::string> errors;
    Callback<> cancelLoading;
};

}
