#pragma once

#include "cardGames/avatars/MAvatarBundles.h"
#include "common/avatars/CensorshipEngine.h"

#include <optional>
#include <set>

namespace cardGames {

// Reads, writes and invents avatars, and changes the player's own and the one in the editor. Its base knows
// the items and their bundles.
class MAvatarController final : public MAvatarBundles,
                                public SingleInstance<MAvatarController, engine::InstancePolicy::FirstStays> {
    COMPONENT(MAvatarController)

public:
    using Avatar = std::shared_ptr<MAvatarModel>;
    using Marks = std::set<std::string>; // each is the letter of a type and an item id

    static constexpr const char* defaultAvatarName = MAvatarModel::defaultNickName;
    static constexpr const char* defaultHairPrefabID = "152_h3070";
    static constexpr const char* defaultOutfitPrefabID = "152_o3071";
    static constexpr const char* defaultFacePrefabID = "1_fm04";
    static constexpr const char* defaultBodyPrefabID = "1_20";

    // --- avatar data, as it travels between clients and servers
    static Json SerializeAvatarData(const MAvatarModel& avatar) { return avatar.ToJson(); }
    // Returns the name in the data as players may see it: without forbidden words, on one line, and no longer
    // than the views have room for. A changed client can send any text; one that shows nothing gives the
    // default name. Returns an empty text if there is no name.
    static std::string NameIn(const Json& data);
    // Names the opponent in a sentence that the player reads: "your opponent" for one who has only the
    // default name, which may be the player's own, too.
    static std::string OpponentInSentence(const std::string& name, bool isFirstWord = true);
    // Never returns null: missing data gives a random avatar, and broken data the default one.
    static Avatar DeserializeAvatarData(const Json& data, bool isBot = false, int level = 0);
    static Json TranslateSerializedFromOldToNew(const Json& data);

    // --- generated avatars; with a social-network id they show that account's picture
    static Avatar CreateDefaultAvatarModel(const std::string& socialId = {});
    static Avatar CreateRandomAvatarModel(GenderType gender, const std::string& socialId = {});
    // A bot's name comes with its seat, so the avatar's own stays empty.
    static Avatar GenerateMavatarForBot(GenderType gender, const std::string& socialId, int botLevel);
    static bool IsDefaultAvatar(const MAvatarModel& avatar);
    // The destination keeps its listeners and its count of new items.
    static void CopyMavatarModel(const MAvatarModel& source, MAvatarModel& destination);
    static bool IsEqual(const Avatar& first, const Avatar& second); // true if either is null

    // --- the working copy of the editor
    const Avatar& TempAvatarModel() const { return m_tempAvatarModel; }
    void SetTempAvatarModel(Avatar avatar) { m_tempAvatarModel = std::move(avatar); }
    void SelectSkinTone(SkinColorType skinColor);
    void SelectGender(bool isMale);
    void SelectHeadShape(HeadShapeType headShape);
    void SelectItem(const MavatarItem& item); // one without an id empties the slot of its type
    Event<> OnCategoryItemSelected;
    Event<> OnAvatarShownInHierarchy;

    // --- the player's own avatar
    static Avatar PlayerAvatar();   // null before the login
    void UpdateAvatarInfo();        // sends it to the server
    void WearItem(int inventoryId); // only trophies
    void TakeOffItem(int inventoryId);
    // Catalogues arrive before the login, so this has to follow it.
    void TakeOffRemovedItems();

    // --- items that the player has not looked at yet
    void NewInventoryItemsArrived(const std::vector<int>& inventoryIds);
    void UserLeveledUp(int oldLevel, int newLevel);
    Marks GetNewAvatarItemIds(); // also corrects the count in the player's avatar
    static std::set<std::string> GetNewAvatarItemIdsForCategory(ItemType type,
                                                                const std::optional<Marks>& marks = {});

protected:
    void OnCreated() override;
    void OnFirstFrame() override { m_censorEngine.emplace(); }
    void OnItemRemoved(const MavatarItem& item) override;

private:
    static Json AvatarMap();
    void CommitEdit();
    void CommitPlayerAvatar();
    void MarkNew(const std::vector<std::shared_ptr<const MavatarItem>>& items);

    std::string m_mappingAvatars; // the asset that maps the items of the older format, if there is one
    Json m_avatarMap;
    Avatar m_tempAvatarModel = std::make_shared<MAvatarModel>();
    std::vector<MavatarItem> m_removedItems;
    std::optional<CensorshipEngine> m_censorEngine; // downloads the list of forbidden words
};

}
