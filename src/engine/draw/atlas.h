// Sprites by name. An atlas is a folder below assets/art; a sprite is an SVG or PNG in it, drawn when it is first
// needed.
//
// Sprites can share a drawing. In the folder's sprites.txt, a line names the drawing (one of another folder as
// Cats/cat), the sprites, and the colours that they take in turn in place of the drawing's red, or of the one or two
// colours that it names itself (<svg … data-tint="#c89a58 #7a5428">):
//
//   colour blue  6fb8ff 2f62b8
//   tea  1001..1002 1007  red blue
//
// They can wear things, too. A list of parts is shared out in turn like the colours; "-" leaves one plain:
//
//   parts hats  -,hat_top,hat_straw
//   cat  01..09  red blue  +hats
//
// After "also _small", each sprite has a second name with that ending.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/draw/texture.h"

namespace zel {

// Sizes in UI units. An SVG tells its borders and margins itself: <svg … data-border="l t r b" data-margin="l t r b">.
struct SpriteData {
    std::string name, path;  // the path may be the picture itself
    int width = 0, height = 0;
    struct Sides {
        int left = 0, top = 0, right = 0, bottom = 0;
    } border, margin;  // border: what keeps its size when stretched; margin: blank room around the picture

    // Where it was packed last.
    mutable Region region;
    mutable int packed = 0;
};

class Atlas {
  public:
    virtual ~Atlas() = default;

    // The atlas of that name, or null when there is no such folder.
    static Ptr<Atlas> Find(std::string_view name);
    // Find gives it out from now on.
    static void Add(Ptr<Atlas> atlas);
    // One of pictures from elsewhere, an SVG or PNG each, by their names.
    static Ptr<Atlas> Make(std::string name, std::vector<std::pair<std::string, std::string>> pictures);

    const std::string& Name() const { return m_Name; }

    // Null when the atlas has no such sprite.
    virtual const SpriteData* GetSprite(std::string_view name);
    const std::vector<SpriteData>& Sprites();

    // While there is one, look-ups go there.
    const Ptr<Atlas>& Replacement() const { return m_Replacement; }
    void SetReplacement(Ptr<Atlas> atlas);
    // Another number whenever any has changed.
    static int ReplacementVersion() { return s_ReplacementVersion; }

  protected:
    static Ptr<Atlas> Of(std::string name, std::vector<SpriteData> sprites);
    std::string m_Name;
    std::vector<SpriteData> m_Sprites;
    std::unordered_map<std::string_view, int> m_Index;

  private:
    Ptr<Atlas> m_Replacement;
    static inline int s_ReplacementVersion = 0;
};

// The picture itself, an SVG or PNG.
std::string DrawingOf(const SpriteData& sprite);

// The sprite as a part of a texture, at the window's pixel scale.
const Region& SpriteRegion(const SpriteData& sprite);

// A new screen lacks many sprites at once. While a list is set, SpriteRegion notes them there and gives nothing yet;
// then they are painted side by side.
void NoteLackingSprites(std::vector<const SpriteData*>* list);
void PaintSprites(std::vector<const SpriteData*> sprites);

// A tile with its own colour and a short text, for a name that nobody has drawn yet.
const SpriteData& StandInSprite(std::string_view name, int width, int height);

// A white pixel, for plain areas.
const Region& WhiteRegion();

}  // namespace zel
