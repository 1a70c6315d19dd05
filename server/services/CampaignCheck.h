#pragma once

namespace server {

struct World;

// Throws an Error that names the file and the zone if a campaign contradicts itself or the rest of the data.
// Otherwise players would get less than they have paid for, or an offer would not appear, without a word.
void CheckCampaigns(const World& world);

}
