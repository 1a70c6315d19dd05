#pragma once

namespace server {

class RestApi;
class Tables;
struct World;

// Each fills in the commands of one matter. A new feature brings a file of its own and a line here.
void AddLogin(RestApi& api, World& world, Tables& tables);
void AddProfile(RestApi& api, World& world);
void AddBonuses(RestApi& api, World& world);
void AddServices(RestApi& api);
void AddTesting(RestApi& api, World& world);

}
