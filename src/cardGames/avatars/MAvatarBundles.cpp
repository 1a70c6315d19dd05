/*
 * Learns from shipped and downloaded lists which avatar items exist, and makes their views out of
 * bundles. Load reads the shipped list and follows the server's, which names the catalogues to
 * follow. Each file that arrives calls UseRemoteFiles, which fills the catalogue in ModelManager
 * once all have answered. A request for a view goes through Deliver, which waits until the item is
 * known or can no longer become so, loads its bundle and lets GetPrefabByIDLate build the view.
 * m_loadedBundles merely watches bundles, so whoever uses one must hold its BundlePointer.
 */
#include "cardGames/avatars/MAvatarBundles.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/services/StateController.h"
#include "common/widgets/ItemView.h"
#include "engine/content/Assets.h"
#include "engine/data/Numbers.h"

namespace cardGames {

using engine::content::BundleLoader;
using engine::content::BundleVersion;
using Refresh = RemoteAssetManager::CacheRefreshInterval;

// Keeps the bundle of an item's view loaded for as long as the view exists.
class AvatarBundleUse final : public Component {
    COMPONENT(AvatarBundleUse)

public:
    // For a bundle other than the two base ones this is what keeps it in memory, as
    // m_loadedBundles has weak pointers.
    MAvatarBundles::BundlePointer bundle;
};

REGISTER_COMPONENT(AvatarBundleUse)

namespace {

const std::string remoteFolder = "AvatarBundles_2/";
const std::string localFolder = "AvatarBundles/";
const std::string listFile = "avatar_bundles_list.json";
const std::string percentagesFile = "avatar_items_percent.json";
constexpr double patienceForBase = 2; // seconds

std::string BundleOf(const std::string& itemId)
{
    // "152_Hat" gives "152". Without an underscore the whole id is returned, since find then
    // yields npos.
    return itemId.substr(0, itemId.find('_'));
}

int64_t VersionOf(const MAvatarBundles::BundleData& bundle)
{
    // A version that is not a number counts as 0 and so loses to every positive one.
    return engine::data::ParseNumber<int64_t>(bundle.version).value_or(0);
}

// An id becomes part of a path, so it must be a plain word.
std::vector<MAvatarBundles::BundleData> ParseList(const Json& list, bool isLocal)
{
    std::vector<MAvatarBundles::BundleData> bundles;
    for (const Json& entry : list) {
        const std::string id = entry["id"].Text();
        // The empty id needs its own test, because all_of is true for an empty range. The letter
        // is unsigned because isalnum is undefined for negative values.
        if (id.empty() || !std::ranges::all_of(id, [](unsigned char letter) { return std::isalnum(letter); }))
            LogError("An avatar bundle has the unusable id \"" + id + "\"");
        else
            bundles.push_back({id, entry["version"].Text(), entry["imageVersion"].Text(),
                               isLocal ? "add" : entry["action"].Text(), isLocal});
    }
    return bundles;
}

std::string CatalogueFileOf(const std::string& bundleId)
{
    return "catalogue_" + bundleId + ".json";
}

void AdjustImages(const ItemView& view, MAvatarTypes::GenderType gender, bool shopDisplay)
{
    using enum MAvatarTypes::GenderType;
    const auto show = [](const Ref<SceneObject>& image, bool isShown) {
        if (image)
            image->SetActive(isShown);
    };
    const bool isInShop = shopDisplay && view.shopImage;
    // The gendered images are used only if both exist. With just one of them the main image is
    // shown for every gender.
    const bool isGendered = !isInShop && view.mainImageMale && view.mainImageFemale;
    show(view.shopImage, isInShop);
    show(view.mainImage, isGendered ? gender == Unisex : !isInShop);
    show(view.mainImageMale, isGendered && gender == Male);
    show(view.mainImageFemale, isGendered && gender == Female);
}

}

REGISTER_COMPONENT(MAvatarBundles)

// The files of the content server, which are asked for as long as this exists.
struct MAvatarBundles::RemoteFiles final : Owner {
    // The order counts, as AreAllFrom compares with >=.
    enum class Source { None, LastCopy, Server };
    struct File {
        Source source = Source::None;
        Json content{}; // stays empty if there is no copy either
    };

    explicit RemoteFiles(std::function<void()> changed) : changed(std::move(changed)) {}

    void Follow(const std::string& name, Refresh refresh)
    {
        // A name that is already followed is left alone, so UseRemoteFiles can ask for the same
        // catalogues on every pass without a second subscription.
        if (!files.try_emplace(name).second)
            return;
        const auto arrived = [this, name](bool isCurrent, const Json& content) {
            // The content must be stored before changed runs, since UseRemoteFiles reads it from
            // there.
            files[name] = {isCurrent ? Source::Server : Source::LastCopy, content};
            changed();
        };
        RemoteAssetManager::Instance()->FollowJSON(remoteFolder + name, refresh, this, arrived);
    }
    bool AreAllFrom(Source atLeast) const
    {
        // A file that has just been followed has the source None and makes this false again until
        // it is answered. With no files at all it would be true, which is why Load follows two
        // before it waits.
        return std::ranges::all_of(files, [=](const auto& file) { return file.second.source >= atLeast; });
    }

    std::function<void()> changed;
    std::map<std::string, File> files;
    bool isBaseLoaded = false; // The catalogues come after those of the shipped bundles.
};

// --- the start

void MAvatarBundles::Init(const Owner* owner, std::function<void(bool)> completed)
{
    Load(WhileAlive(owner, std::move(completed)));
}

// Goes from the lists to the base bundles and then to the catalogues. The completion comes after
// every followed file has been answered, if only by an old copy or by nothing.
Task<> MAvatarBundles::Load(std::function<void(bool)> completed)
{
    // An earlier start may still be asking.
    const auto remote = m_remote =
        std::make_shared<RemoteFiles>(WhileAlive(this, [this] { UseRemoteFiles(); }));
    ReadLocalList();
    remote->Follow(percentagesFile, Refresh::EveryDay);
    remote->Follow(listFile, Refresh::EveryHour);
    // Both conditions look at the local pointer, so a later Init, which replaces m_remote, does
    // not change what this start waits for.
    const auto isAnswered = [&remote] { return remote->AreAllFrom(RemoteFiles::Source::LastCopy); };
    const auto isListed = [&remote] { return remote->files[listFile].source != RemoteFiles::Source::None; };
    co_await Until(isListed);
    const auto base = LoadBaseBundles();
    const auto hasBase = [&base] { return base.IsDone(); };
    // After two seconds the start goes on without the base bundles, so a slow download cannot hold
    // up the catalogues.
    co_await Until(hasBase, patienceForBase);
    remote->isBaseLoaded = true;
    // Files that came while isBaseLoaded was false were stored but not applied. If no other file
    // follows, this call is the one that applies them.
    UseRemoteFiles();
    co_await Until(isAnswered);
    completed(IsBundleLoaded(baseBundleID) && IsBundleLoaded(defaultBundleID));
}

void MAvatarBundles::ReadLocalList()
{
    const auto text = engine::content::ReadAsset(localFolder + "avatar_local_bundles.json");
    if (!text)
        return LogError("The assets lack " + (localFolder + std::string("avatar_local_bundles.json")));
    // This list is kept apart from m_bundlesData, where a newer remote entry may take the place of
    // a shipped one. LoadBundle falls back on it.
    m_shippedBundles = ParseList(Json::TryParse(*text), true);
    for (const BundleData& bundle : m_shippedBundles)
        Merge(bundle);
}

// The catalogues change one another, so they are applied in the order of the list, and all of them again when
// one arrives late. What has been applied already changes nothing.
void MAvatarBundles::UseRemoteFiles()
{
    auto& files = m_remote->files;
    const auto bundles = ParseList(files[listFile].content, false);
    for (const BundleData& bundle : bundles) {
        Merge(bundle);
        // This happens before the test below, so the catalogues are already requested while the
        // base bundles load.
        m_remote->Follow(CatalogueFileOf(bundle.id), Refresh::Always);
    }
    // Each arrival leads here again. With three bundles in the list there are five files, counting
    // the list and the percentages, and the first four answers end here.
    if (!m_remote->isBaseLoaded || !m_remote->AreAllFrom(RemoteFiles::Source::LastCopy))
        return;
    // ParseItem reads the percentages, so they must be renewed before the catalogues are parsed.
    m_itemsBotPercentage.clear();
    for (const Json& entry : files[percentagesFile].content)
        m_itemsBotPercentage[entry["id"].Text()] = entry["botPercent"].Int();
    for (const BundleData& bundle : bundles)
        ParseCatalogue(files[CatalogueFileOf(bundle.id)].content, bundle.id, bundle.action);
    // Raised once after all catalogues, so listeners do not see an item missing that one catalogue
    // removes and a later one adds again.
    CatalogueChanged.Raise();
}

bool MAvatarBundles::IsCatalogueComplete() const
{
    // Before the first Init this is true, so that Deliver does not wait for files that nobody has
    // asked for.
    return !m_remote || m_remote->AreAllFrom(RemoteFiles::Source::Server);
}

void MAvatarBundles::Merge(const BundleData& bundle)
{
    const auto known = std::ranges::find(m_bundlesData, bundle.id, &BundleData::id);
    // On equal versions the known entry stays. If version 7 is shipped and the server lists 7 too,
    // the shipped bundle is used and nothing is downloaded. With 8 the remote entry replaces it,
    // including its isLocal flag.
    if (known == m_bundlesData.end())
        m_bundlesData.push_back(bundle);
    else if (VersionOf(*known) < VersionOf(bundle))
        *known = bundle;
}

Task<> MAvatarBundles::LoadBaseBundles()
{
    // Each entry is looked up just before its load, because the list may change during the wait
    // for the one before.
    for (const char* id : {baseBundleID, defaultBundleID})
        if (const BundleData* bundle = FindBundleData(id))
            co_await LoadBundle(*bundle);
}

// --- catalogues

MAvatarTypes::ItemType MAvatarBundles::TypeOfLetter(char letter)
{
    using enum ItemType;
    static constexpr std::pair<char, ItemType> types[] = {{'D', Body},   {'F', Face},   {'H', Hair},
                                                          {'O', Outfit}, {'B', Trophy}, {'C', Costume}};
    const auto found = std::ranges::find(types, letter, &std::pair<char, ItemType>::first);
    return found == std::end(types) ? Accessory : found->second;
}

MavatarItem MAvatarBundles::ParseItem(const Json& entry, const std::string& bundleId) const
{
    // Goods of type "I" keep the type Featured that is set here. For the others it is replaced
    // below.
    MavatarItem item(entry["ID"].Text(), ItemType::Featured);
    item.storeOrder = entry["StoreOrder"].Int();
    item.minLevel = entry["MinLevel"].Int();
    item.inventoryID = entry["InventoryID"].Text();
    item.prefabName = entry["Prefab"].Text();
    item.bundleName = bundleId;

    const std::string type = entry["Type"].Text();
    if (type == "I") // It is shown among goods, and cannot be worn.
        return item;
    const std::string gender = entry["Gender"].Text();
    // A type that is not exactly one letter is passed as 'A', which is not in the table and so
    // gives Accessory.
    item.itemType = TypeOfLetter(type.size() == 1 ? type.front() : 'A');
    item.gender = gender == "M" ? GenderType::Male : gender == "F" ? GenderType::Female : GenderType::Unisex;
    item.animated = entry["Animated"].Bool();
    item.featured = entry["Featured"].Bool();
    // The key is the inventory id and not the item id. An item without an entry keeps its default
    // percentage.
    if (const auto percentage = m_itemsBotPercentage.find(item.inventoryID);
        percentage != m_itemsBotPercentage.end())
        item.botRandomPercentage = float(percentage->second);
    return item;
}

// An action other than "add", "remove" and "replace" changes nothing.
void MAvatarBundles::ParseCatalogue(const Json& items, const std::string& bundleId, const std::string& action)
{
    MAvatarData& catalogue = ModelManager::Instance()->avatarData;
    for (const Json& entry : items) {
        MavatarItem item = ParseItem(entry, bundleId);
        if (item.id.empty())
            continue;
        // The item takes the id of its counterpart in the base bundle: "37_Hat" becomes "1_Hat".
        // An id without an underscore is kept whole behind the prefix, because npos + 1 is 0.
        if (action == "replace")
            item.id = std::string(baseBundleID) + "_" + item.id.substr(item.id.find('_') + 1);
        if (action == "remove" || action == "replace") {
            // The stored item is handed over for removal if there is one, as its fields may differ
            // from those of this entry.
            const auto known = catalogue.GetItemByID(item.id);
            catalogue.RemoveItemFromModel(known ? *known : item);
        }
        // OnItemRemoved is not called for "replace", where an item with the same id follows at
        // once.
        if (action == "remove")
            OnItemRemoved(item);
        else if (action == "add" || action == "replace")
            catalogue.AddItemToModel(item);
    }
}

// --- bundles

std::string MAvatarBundles::CreateBundleNameById(const std::string& bundleId)
{
    const int platform = StateController::GetPlatformCode();
    // Platform 4 shares the files of platform 2, so bundle "1" is "2_AvatarItems_1.bundle" on
    // both.
    return Format("{0}_AvatarItems_{1}.bundle", platform == 4 ? 2 : platform, bundleId);
}

const MAvatarBundles::BundleData* MAvatarBundles::FindBundleData(const std::string& bundleId) const
{
    const auto found = std::ranges::find(m_bundlesData, bundleId, &BundleData::id);
    return found == m_bundlesData.end() ? nullptr : &*found;
}

MAvatarBundles::BundlePointer MAvatarBundles::LoadedBundle(const std::string& bundleId) const
{
    const auto found = m_loadedBundles.find(bundleId);
    // An entry can outlive its bundle. The lock then gives null, which counts as not loaded.
    return found == m_loadedBundles.end() ? nullptr : found->second.lock();
}

// The data comes by value, because m_bundlesData can grow during the wait and move its elements.
Task<MAvatarBundles::BundlePointer> MAvatarBundles::LoadBundle(BundleData data)
{
    // There is no wait on this path, which lets GetPrefabByIDAsync deliver inside the call.
    if (const auto loaded = LoadedBundle(data.id))
        co_return loaded;

    const auto assets = RemoteAssetManager::Instance();
    const std::string name = CreateBundleNameById(data.id);
    const std::string folder = data.isLocal ? localFolder : assets->CdnBase() + remoteFolder;
    const BundleVersion version(data.version);
    if (data.isLocal) {
        Log(Format("Loading local avatars bundle {0} with version {1}", name, data.version));
    } else if (BundleLoader::IsCached(folder + name, version)) {
        Log(Format("Remote avatars bundle {0} version {1} found in cache", name, data.version));
    } else {
        Log(Format("Remote avatars bundle {0} version {1} not found in cache. Clearing old versions...", name,
                   data.version));
        // Reached only if the wanted version is not cached, so a usable copy is not thrown away.
        BundleLoader::ForgetAllVersions(folder + name);
    }

    // Turns the callback into something to wait for. The error text is dropped, and a null bundle
    // stands for failure.
    const Completion<BundlePointer> answer;
    const auto arrived = [answer](const BundlePointer& bundle, const std::string&) { answer.Set(bundle); };
    assets->LoadAssetBundle(folder, data.isLocal ? name : name + "?v=" + version.ToText(), version, this,
                            arrived);
    const BundlePointer bundle = co_await answer;
    if (!bundle) { // The shipped one has most of the items.
        const auto shipped = std::ranges::find(m_shippedBundles, data.id, &BundleData::id);
        const bool isOther = !data.isLocal && shipped != m_shippedBundles.end();
        // The second call has isLocal set, so if it fails as well it ends with null instead of
        // trying again.
        co_return isOther ? co_await LoadBundle(*shipped) : nullptr;
    }

    m_loadedBundles[data.id] = bundle;
    if (data.id == baseBundleID || data.id == defaultBundleID) {
        // This strong pointer is why the base bundles stay without any view.
        m_baseBundles[data.id] = bundle;
        if (data.isLocal) {
            // A shipped base bundle carries its catalogue inside, whereas that of a remote one is
            // a separate file.
            ParseCatalogue(Json::TryParse(bundle->Text("catalogue").value_or("")), data.id, data.action);
            UseRemoteFiles(); // A shipped bundle that replaces a missing newer one may come after them.
        }
    }
    co_return bundle;
}

// --- views of items

void MAvatarBundles::GetPrefabByIDAsync(const std::string& itemId, const Ref<SceneObject>& parent,
                                        GenderType gender, const Owner* owner, ItemDelivered completed,
                                        bool shopDisplay)
{
    Deliver(itemId, parent, gender, owner, std::move(completed), shopDisplay);
}

// The arguments are copies, since they have to outlast the call while this waits. The owner is
// held as a Ref, which turns false when it is gone.
Task<> MAvatarBundles::Deliver(std::string itemId, Ref<SceneObject> parent, GenderType gender,
                               Ref<const Owner> owner, ItemDelivered completed, bool shopDisplay)
{
    const auto isKnown = [&] { return ModelManager::Instance()->avatarData.GetItemByID(itemId) != nullptr; };
    // An unknown item is given up only when all files have come from the server, because an old
    // copy may not list it yet.
    const auto isDecided = [&] { return !owner || isKnown() || IsCatalogueComplete(); };
    co_await Until(isDecided);
    if (!owner)
        co_return;

    BundlePointer bundle; // It has to stay loaded until the view holds it.
    // The bundle may be listed while the item is still unknown or withdrawn. Then nothing is
    // loaded, and the completion gets null.
    if (const BundleData* data = FindBundleData(BundleOf(itemId)); !data)
        LogError("No bundle is listed for the avatar item " + itemId);
    else if (isKnown())
        bundle = co_await LoadBundle(*data);
    // The owner is tested again, as it may have gone during the load.
    if (owner)
        completed(bundle ? GetPrefabByIDLate(itemId, parent, gender, shopDisplay) : nullptr);
}

Ref<SceneObject> MAvatarBundles::GetPrefabByIDLate(const std::string& itemId, const Ref<SceneObject>& parent,
                                                   GenderType gender, bool shopDisplay)
{
    const auto item = ModelManager::Instance()->avatarData.GetItemByID(itemId);
    if (!item || !parent)
        return nullptr;
    // Found through the weak pointer, so the caller or another view must hold the bundle at this
    // moment.
    const BundlePointer bundle = LoadedBundle(BundleOf(itemId));
    const TemplatePointer prefab = bundle ? bundle->View(item->prefabName) : nullptr;
    const Ref<SceneObject> object = prefab ? prefab->Make(parent.Get()) : nullptr;
    if (!object) {
        Log("The bundle has no view for the avatar item " + itemId);
        return nullptr;
    }
    // From here on the view itself holds the bundle, and the caller may let go of its pointer.
    object->Add<AvatarBundleUse>()->bundle = bundle;
    if (const auto view = object->Get<ItemView>())
        AdjustImages(*view, gender, shopDisplay);
    return object;
}

Ref<SceneObject> MAvatarBundles::GetPrefabByInventoryID(int inventoryId, const Ref<SceneObject>& parent,
                                                        GenderType gender, bool shopDisplay)
{
    // Translates the number into an item id. No bundle is loaded here, so the result is null if
    // that of the item is not in memory.
    if (const auto itemId = ModelManager::Instance()->avatarData.GetClientIdFromItemId(inventoryId))
        return GetPrefabByIDLate(*itemId, parent, gender, shopDisplay);
    LogError(Format("Supplied InventoryID does not exist in client: {0}", inventoryId));
    return nullptr;
}

Ref<SceneObject> MAvatarBundles::GetDefaultPrefab(ItemType type, GenderType gender,
                                                  const Ref<SceneObject>& parent)
{
    if (type != ItemType::Face && type != ItemType::Hair && type != ItemType::Outfit)
        return nullptr;
    return Template::Make(
        Format("avatars/fallback/{0}{1}", gender == GenderType::Male ? "Male" : "Female", type),
        parent.Get());
}

SpritePointer MAvatarBundles::GetStaticSprite(bool isHead, const std::string& key)
{
    // The key "Male_Thin_Light" with isHead gives "avatars/head-male-thin-light". The loop also
    // runs over the prefix, which it leaves as it is.
    std::string name = (isHead ? "avatars/head-" : "avatars/bust-") + key;
    for (char& letter : name)
        letter = letter == '_' ? '-' : char(std::tolower(static_cast<unsigned char>(letter)));
    return ui::Theme::Sprites().Find(name);
}

SpritePointer MAvatarBundles::GetDefaultBase()
{
    return ui::Theme::Sprites().Find("avatars/ground");
}

}
