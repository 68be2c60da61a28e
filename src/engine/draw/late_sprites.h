// Pictures of what is newer than the program. Who shows a sprite that its atlas lacks misses it; it is searched for
// once, elsewhere, and found in its atlas from then on. Where it doesn't come the search gives it up after a while: who
// shows it then misses it anew.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace zel {

struct SpriteData;

using SpriteSearch = std::function<void(const std::string& atlas, const std::string& sprite)>;
void SearchForSprites(SpriteSearch search);
void MissSprite(const std::string& atlas, const std::string& sprite);

void AddLateSprite(const std::string& atlas, const std::string& sprite, std::string picture);
void GiveUpLateSprite(const std::string& atlas, const std::string& sprite);
const SpriteData* FindLateSprite(std::string_view atlas, std::string_view sprite);  // null: not there yet
int LateSpritesVersion();                                                           // another one whenever some came

}  // namespace zel
