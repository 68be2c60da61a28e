/*
 * Builds in memory the files that players download and keeps them by name. The constructor does
 * the work: it gathers assets into packs, draws further pictures from the agents' table and the
 * atlases, writes each pack out and completes the list of sounds. Add stores a pack and notes its
 * checksums in the group list as it goes. Nothing changes after that, so several threads can call
 * Find at once.
 */
#include "packs.h"

#include <fmt/format.h>

#include "data/defs/names/sound_names.h"
#include "data/defs/settings.h"
#include "data/defs/tables/agents.h"
#include "data/player/portraits.h"
#include "engine/base/assets.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"
#include "engine/net/cipher.h"
#include "engine/net/hash.h"
#include "engine/net/pack.h"

namespace zel {

namespace {

std::string TypeOf(std::string_view file) {
    // A name without a dot gives npos, which min turns into the full length: the ending is empty
    // and the type is text.
    const std::string_view ending = file.substr(std::min(file.rfind('.'), file.size()));
    return ending == ".png" || ending == ".jpg" || ending == ".svg" ? "texture" : "text";
}

// A pack with another one inside that only the game can open.
std::string Sealed(const std::string& name, const std::string& bytes) {
    const PackCipher cipher(Settings::Get().password, Settings::Get().salt);
    return WritePack(name, {{"____cryptosign____" + name, "text", "1"}, {name, "text", cipher.Encipher(bytes)}});
}

}  // namespace

const PackShelf& PackShelf::Get() {
    // Built on the first call; C++ makes other threads wait here until it is finished.
    static const PackShelf shelf;
    return shelf;
}

PackShelf::PackShelf() {
    // Every folder with files below assets/packs is a pack, named by its path. The tables' pack keeps whole paths.
    std::map<std::string, std::vector<PackAsset>> packs;
    const auto take = [&](const std::string& folder, const std::string& pack) {
        for (const std::string& path : ListAssets(folder)) {
            const std::size_t slash = path.rfind('/');
            // From the folder packs, packs/enemy_/a.png goes to the pack enemy_: from position 6
            // on, 12 - 5 - 1 = 6 characters.
            const std::string name = pack.empty() ? path.substr(folder.size() + 1, slash - folder.size() - 1) : pack;
            packs[name].push_back(
                {name == "data/tables" ? path : path.substr(slash + 1), TypeOf(path), ReadAsset(path).value_or("")});
        }
    };
    take("packs", "");
    // These files land in two packs: here by bare name, and in data/tables by whole path.
    take("Param", "param/params");
    take("Param", "data/tables");
    take("Data", "data/tables");
    const auto draw = [&](const std::string& folder, const std::string& name, std::string picture) {
        // Replaces a pack of that name, so a drawing wins over files that take found. The pack's
        // name is put in lower case, the texture's stays as it is.
        packs[folder + Lower(name)] = {{name, "texture", std::move(picture)}};
    };
    // The reference stays valid while Add puts more files into the map.
    std::string& sounds = m_Files["sound_list.csv"];
    if (const auto agents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl"))
        for (const agent_master_tblRow& agent : agents->param) {
            for (const char* words : {"unlock", "battle_result", "hungry_1", "hungry_2", "hungry_3", "hungry_4",
                                      "stand_1", "stand_2", "stand_3", "stand_4", "stand_5"})
                if (agent._voice) sounds += fmt::format("VOICE,agent_{0}_{1},agent_{0}_{1},0\n", words, agent._id);
            const std::string picture = DrawAgent(agent);
            draw("need/tex_agent/", fmt::format("agent_{:02}", agent._id), picture);
            draw("need/tex_agent/", fmt::format("agent_cutin_{:02}", agent._id),
                 CutDrawing(picture, "0 80 600 300", 1200, 600));
        }
    // Pictures that the game's own atlases have, too.
    const auto drawAll = [&](const char* name, const std::string& folder, const std::string& before) {
        const Ptr<Atlas> atlas = Atlas::Find(name);
        for (const SpriteData& sprite : atlas->Sprites())
            if (!sprite.name.ends_with("_256"))
                draw(folder, before + sprite.name, DrawingOf(*atlas->GetSprite(sprite.name)));
    };
    drawAll("Items", "need/tex_item/", "");
    drawAll("Bosses", "enemy_/", "enemy_bigboss_");
    drawAll("Bosses", "need/tex_enemy/", "enemy_cutin_");
    drawAll("Loading", "loading/", "");
    draw("enemy_/", "enemy_boss", ReadAsset("art/Bosses/shadow.svg").value_or(""));
    for (const auto& [name, assets] : packs) {
        std::string bytes = WritePack(name, assets);
        // Sealed before Add, so that the size and checksums in the list are those of the bytes
        // that Find gives out.
        if (name == "param/params" || name == "data/tables") bytes = Sealed(name, bytes);
        Add(name, std::move(bytes));
    }
    const auto list = [&sounds]<class E>(const char* kind, const NameTable<E>& table) {
        for (int i = 0; i < table.Length(); ++i)
            sounds += fmt::format("{0},{1},{1},0\n", kind, table[static_cast<E>(i)]);
    };
    list("BGM", BGMNameDef::Tbl);
    list("SE", SENameDef::Tbl);
    list("VOICE", VoiceNameDef::Tbl);
}

void PackShelf::Add(const std::string& name, std::string bytes) {
    // Has to come before the move, after which bytes no longer holds the pack.
    m_Files["group_list.csv"] += fmt::format("{},{},{},{}\n", name, Crc32(bytes), Hex(Md5(bytes)), bytes.size());
    m_Files[name] = std::move(bytes);
}

// The pointer lasts as long as the shelf, which doesn't change once built; an unknown name gives
// null.
const std::string* PackShelf::Find(const std::string& name) const {
    const auto it = m_Files.find(name);
    return it == m_Files.end() ? nullptr : &it->second;
}

}  // namespace zel
