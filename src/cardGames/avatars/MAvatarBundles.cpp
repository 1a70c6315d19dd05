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
    MAvatarBundles::BundlePointer bundle;
};

REGISTER_COMPONENT(AvatarBundleUse)

namespace {

const std::string remoteFolder = "AvatarBundles_2/";
const std::string localFolder = "AvatarBundles/";
constexpr double startPatience = 2; // seconds for each of the start's three waits

std::string BundleOf(const std::string& itemId)
{
    return itemId.substr(0, itemId.find('_'));
}

int64_t VersionOf(const MAvatarBundles::BundleData& bundle)
{
    return engine::data::ParseNumber<int64_t>(bundle.version).value_or(0);
}

// An id becomes part of a path, so it must be a plain word.
std::vector<MAvatarBundles::BundleData> ParseList(const Json& list, bool isLocal)
{
    std::vector<MAvatarBundles::BundleData> bundles;
    for (const Json& entry : list) {
        const std::string id = entry["id"].Text();
        if (id.empty() || !std::ranges::all_of(id, [](unsigned char letter) { return std::isalnum(letter); }))
            LogError("An avatar bundle has the unusable id \"" + id + "\"");
        else
            bundles.push_back({id, entry["version"].Text(), entry["imageVersion"].Text(),
                               isLocal ? "add" : entry["action"].Text(), isLocal});
    }
    return bundles;
}

// A missing file would hide its items until the next start, so a failed download is repeated once.
Task<Json> Fetch(const Owner& owner, std::string file, Refresh refresh)
{
    constexpr int attempts = 2;
    constexpr double pause = 2; // seconds
    struct Answer {
        bool isLoaded = false;
        Json root{};
    };
    for (int attempt = 1;; ++attempt) {
        const Completion<Answer> answered;
        RemoteAssetManager::Instance()->LoadJSON(remoteFolder + file, refresh, &owner,
                                                 [answered](bool success, const Json& root) {
                                                     answered.Set(Answer{success, root});
                                                 });
        const Answer answer = co_await answered;
        if (answer.isLoaded || attempt == attempts)
            co_return answer.root;
        co_await RealSeconds(pause);
    }
}

void AdjustImages(const ItemView& view, MAvatarTypes::GenderType gender, bool shopDisplay)
{
    using enum MAvatarTypes::GenderType;
    const auto show = [](const Ref<SceneObject>& image, bool isShown) {
        if (image)
            image->SetActive(isShown);
    };
    const bool isInShop = shopDisplay && view.shopImage;
    const bool isGendered = !isInShop && view.mainImageMale && view.mainImageFemale;
    show(view.shopImage, isInShop);
    show(view.mainImage, isGendered ? gender == Unisex : !isInShop);
    show(view.mainImageMale, isGendered && gender == Male);
    show(view.mainImageFemale, isGendered && gender == Female);
}

}

REGISTER_COMPONENT(MAvatarBundles)

// --- the start

void MAvatarBundles::Init(const Owner* owner, std::function<void(bool)> completed)
{
    Load(WhileAlive(owner, std::move(completed)));
}

Task<> MAvatarBundles::Load(std::function<void(bool)> completed)
{
    ++m_catalogueLoads;
    ReadLocalList();
    const auto list = FetchRemoteList();
    co_await Until([&] { return list.IsDone(); }, startPatience);
    const auto base = LoadBaseBundles();
    co_await Until([&] { return base.IsDone(); }, startPatience);
    const auto catalogues = FetchCatalogues(list);
    co_await Until([&] { return catalogues.IsDone(); }, startPatience);
    completed(IsBundleLoaded(baseBundleID) && IsBundleLoaded(defaultBundleID));
}

void MAvatarBundles::ReadLocalList()
{
    const auto text = engine::content::ReadAsset(localFolder + "avatar_local_bundles.json");
    if (!text)
        return LogError("No local bundles file 'avatar_local_bundles.json' found in Resources.");
    for (const BundleData& bundle : ParseList(Json::TryParse(*text), true))
        Merge(bundle);
}

Task<std::vector<MAvatarBundles::BundleData>> MAvatarBundles::FetchRemoteList()
{
    const auto percentagesFile = Fetch(*this, "avatar_items_percent.json", Refresh::EveryDay);
    const auto listFile = Fetch(*this, "avatar_bundles_list.json", Refresh::EveryHour);

    const Json percentages = co_await percentagesFile;
    m_itemsBotPercentage.clear();
    for (const Json& entry : percentages)
        m_itemsBotPercentage[entry["id"].Text()] = entry["botPercent"].Int();

    const auto bundles = ParseList(co_await listFile, false);
    for (const BundleData& bundle : bundles)
        Merge(bundle);
    co_return bundles;
}

void MAvatarBundles::Merge(const BundleData& bundle)
{
    const auto known = std::ranges::find(m_bundlesData, bundle.id, &BundleData::id);
    if (known == m_bundlesData.end())
        m_bundlesData.push_back(bundle);
    else if (VersionOf(*known) < VersionOf(bundle))
        *known = bundle;
}

Task<> MAvatarBundles::LoadBaseBundles()
{
    for (const char* id : {baseBundleID, defaultBundleID})
        if (const BundleData* bundle = FindBundleData(id))
            co_await LoadBundle(*bundle);
}

// The catalogues are requested together and applied in the order of the list.
Task<> MAvatarBundles::FetchCatalogues(Task<std::vector<BundleData>> list)
{
    const auto bundles = co_await list;
    std::vector<Task<Json>> files;
    for (const BundleData& bundle : bundles)
        files.push_back(Fetch(*this, "catalogue_" + bundle.id + ".json", Refresh::Always));
    for (size_t i = 0; i < bundles.size(); ++i)
        ParseCatalogue(co_await files[i], bundles[i].id, bundles[i].action);
    --m_catalogueLoads;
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
    item.itemType = TypeOfLetter(type.size() == 1 ? type.front() : 'A');
    item.gender = gender == "M" ? GenderType::Male : gender == "F" ? GenderType::Female : GenderType::Unisex;
    item.animated = entry["Animated"].Bool();
    item.featured = entry["Featured"].Bool();
    if (const auto percentage = m_itemsBotPercentage.find(item.inventoryID);
        percentage != m_itemsBotPercentage.end())
        item.botRandomPercentage = float(percentage->second);
    return item;
}

void MAvatarBundles::ParseCatalogue(const Json& items, const std::string& bundleId, const std::string& action)
{
    MAvatarData& catalogue = ModelManager::Instance()->avatarData;
    for (const Json& entry : items) {
        MavatarItem item = ParseItem(entry, bundleId);
        if (item.id.empty())
            continue;
        if (action == "replace")
            item.id = std::string(baseBundleID) + "_" + item.id.substr(item.id.find('_') + 1);
        if (action == "remove" || action == "replace") {
            const auto known = catalogue.GetItemByID(item.id);
            catalogue.RemoveItemFromModel(known ? *known : item);
        }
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
    return found == m_loadedBundles.end() ? nullptr : found->second.lock();
}

Task<MAvatarBundles::BundlePointer> MAvatarBundles::LoadBundle(BundleData data)
{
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
        BundleLoader::ForgetAllVersions(folder + name);
    }

    const Completion<BundlePointer> answer;
    const auto arrived = [answer](const BundlePointer& bundle, const std::string&) { answer.Set(bundle); };
    assets->LoadAssetBundle(folder, data.isLocal ? name : name + "?v=" + version.ToText(), version, this,
                            arrived);
    const BundlePointer bundle = co_await answer;
    if (!bundle)
        co_return nullptr;

    m_loadedBundles[data.id] = bundle;
    if (data.id == baseBundleID || data.id == defaultBundleID) {
        m_baseBundles[data.id] = bundle;
        if (data.isLocal)
            ParseCatalogue(Json::TryParse(bundle->Text("catalogue").value_or("")), data.id, data.action);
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

Task<> MAvatarBundles::Deliver(std::string itemId, Ref<SceneObject> parent, GenderType gender,
                               Ref<const Owner> owner, ItemDelivered completed, bool shopDisplay)
{
    const auto isKnown = [&] { return ModelManager::Instance()->avatarData.GetItemByID(itemId) != nullptr; };
    co_await Until([&] { return isKnown() || m_catalogueLoads == 0; });

    BundlePointer bundle; // It has to stay loaded until the view holds it.
    if (const BundleData* data = FindBundleData(BundleOf(itemId)); !data)
        LogError("Avatar Bundle was not found in Avatar List JSON: " + itemId);
    else if (isKnown())
        bundle = co_await LoadBundle(*data);
    if (owner)
        completed(bundle ? GetPrefabByIDLate(itemId, parent, gender, shopDisplay) : nullptr);
}

Ref<SceneObject> MAvatarBundles::GetPrefabByIDLate(const std::string& itemId, const Ref<SceneObject>& parent,
                                                   GenderType gender, bool shopDisplay)
{
    const auto item = ModelManager::Instance()->avatarData.GetItemByID(itemId);
    if (!item || !parent)
        return nullptr;
    const BundlePointer bundle = LoadedBundle(BundleOf(itemId));
    const TemplatePointer prefab = bundle ? bundle->View(item->prefabName) : nullptr;
    const Ref<SceneObject> object = prefab ? prefab->Make(parent.Get()) : nullptr;
    if (!object) {
        Log("Can't find prefab with id: " + itemId);
        return nullptr;
    }
    object->Add<AvatarBundleUse>()->bundle = bundle;
    if (const auto view = object->Get<ItemView>())
        AdjustImages(*view, gender, shopDisplay);
    return object;
}

Ref<SceneObject> MAvatarBundles::GetPrefabByInventoryID(int inventoryId, const Ref<SceneObject>& parent,
                                                        GenderType gender, bool shopDisplay)
{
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
