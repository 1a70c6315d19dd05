#pragma once

namespace rummy {

class MatchView;
class StepSwipe;
class WorldView;

// The middle of the lobby. It builds one view for each of the model's worlds and passes refreshes on to
// their tiles. The carousel on the same object moves between the worlds.
class LobbyMainPanelView final : public Component, public SingleInstance<LobbyMainPanelView> {
    COMPONENT(LobbyMainPanelView)

public:
    // Builds all rooms anew from the model.
    void PopulateRooms();
    // Slides to the world with this index, counted from 1.
    void SetInitialWorldView(int worldIndex);

    void UpdateVouchers();
    void UpdateContestData();
    void UpdateLobbyCollectibleData();
    void UpdateMultiMetaData();
    void HideCollectibles();

    // From left to right. A virtual world has no view.
    const std::vector<Ref<WorldView>>& GetWorldViews() const { return m_worldViews; }
    Ref<StepSwipe> GetSwipe() const { return m_swipe; }
    Ref<SceneObject> HolidaysContainer() const { return m_holidaysContainer; }

protected:
    void OnCreated() override;

private:
    int ScreenOf(int worldIndex) const;
    void SwipeLimitReached(bool hasPrevious, bool hasNext);
    void ForEachTile(void (MatchView::*update)());

    TemplatePointer m_worldView;
    TemplatePointer m_promoWorldView;
    Ref<SceneObject> m_worldsHolder;
    Ref<SceneObject> m_leftArrow;
    Ref<SceneObject> m_rightArrow;
    Ref<SceneObject> m_holidaysContainer;

    Ref<StepSwipe> m_swipe;
    std::vector<Ref<WorldView>> m_worldViews;
};

}
