#pragma once

#include "common/avatars/MAvatarModel.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine::content {
class Bundle;
}

namespace cardGames {

// The half of the avatar controller that knows which items exist and creates their views. An item id is the
// id of its bundle, "_" and the item's name.
//
// Every view that is handed out keeps its bundle loaded. A downloaded bundle is freed with the last of its
// views; the two base bundles stay.
class MAvatarBundles : public Component, public MAvatarTypes {
    COMPONENT(MAvatarBundles)

public:
    using BundlePointer = std::shared_ptr<const engine::content::Bundle>;

    struct BundleData {
        std::string id;
        std::string version; // a whole number
        std::string imageVersion;
        std::string action; // what its catalogue does: "add", "remove" or "replace"
        bool isLocal = false;
    };

    static constexpr const char* baseBundleID = "1";
    static constexpr const char* defaultBundleID = "152";

    // Loads the bundle list, the catalogues and the base bundles. The completion always comes, with false if
    // a base bundle is missing. It does not wait long for the content server. Until its files arrive, those
    // of an earlier start are used.
    void Init(const Owner* owner, std::function<void(bool success)> completed);
    Event<> CatalogueChanged;         // items have become known or were withdrawn
    bool IsCatalogueComplete() const; // If not, an unknown item may still become known.
    void ParseCatalogue(const Json& items, const std::string& bundleId, const std::string& action);

    Task<BundlePointer> LoadBundle(BundleData bundle); // null if that fails
    bool IsBundleLoaded(const std::string& bundleId) const { return LoadedBundle(bundleId) != nullptr; }
    static std::string CreateBundleNameById(const std::string& bundleId);

    // Creates the item's view below the parent. The completion gets it, or null, and runs inside this call if
    // the bundle is loaded. Nothing is created once the owner is gone.
    using ItemDelivered = std::function<void(const Ref<SceneObject>& item)>;
    void GetPrefabByIDAsync(const std::string& itemId, const Ref<SceneObject>& parent, GenderType gender,
                            const Owner* owner, ItemDelivered completed, bool shopDisplay = false);
    // These return null unless the item's bundle is loaded.
    Ref<SceneObject> GetPrefabByIDLate(const std::string& itemId, const Ref<SceneObject>& parent,
                                       GenderType gender, bool shopDisplay = false);
    Ref<SceneObject> GetPrefabByInventoryID(int inventoryId, const Ref<SceneObject>& parent,
                                            GenderType gender, bool shopDisplay = false);

    // Shipped stand-ins exist for faces, hair and outfits.
    static Ref<SceneObject> GetDefaultPrefab(ItemType type, GenderType gender,
                                             const Ref<SceneObject>& parent);
    // Keys are "Male_Thin_Light" for heads and "Female_Dark" for busts.
    static SpritePointer GetStaticSprite(bool isHead, const std::string& key);
    static SpritePointer GetDefaultBase();

    static ItemType TypeOfLetter(char letter);

protected:
    // A catalogue has withdrawn the item. A later one may bring it back, before CatalogueChanged comes.
    virtual void OnItemRemoved(const MavatarItem& item) = 0;

private:
    struct RemoteFiles;

    Task<> Load(std::function<void(bool)> completed);
    void ReadLocalList();
    void UseRemoteFiles();
    void Merge(const BundleData& bundle);
    Task<> LoadBaseBundles();
    MavatarItem ParseItem(const Json& entry, const std::string& bundleId) const;

    Task<> Deliver(std::string itemId, Ref<SceneObject> parent, GenderType gender, Ref<const Owner> owner,
                   ItemDelivered completed, bool shopDisplay);
    const BundleData* FindBundleData(const std::string& bundleId) const;
    BundlePointer LoadedBundle(const std::string& bundleId) const;

    std::vector<BundleData> m_shippedBundles;
    std::vector<BundleData> m_bundlesData; // the newest of each
    std::map<std::string, std::weak_ptr<const engine::content::Bundle>> m_loadedBundles;
    std::map<std::string, BundlePointer> m_baseBundles;
    std::map<std::string, int> m_itemsBotPercentage; // by inventory id
    std::shared_ptr<RemoteFiles> m_remote;           // from the first start on
};

}
