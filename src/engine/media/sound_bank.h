// The wave behind each name, from the texts in assets/sounds.
#pragma once

#include "engine/media/synth.h"

namespace zel {

// Names are in lower case. Any thread may ask.
class SoundBank {
  public:
    SoundBank();  // reads the lists of names
    static const SoundBank& Game();

    // Newer files, "sounds/effects/lab_004_cancel.txt" or "sounds/music/bgm_003.txt", come before these lists.

    // An effect or a voice. A name without a description of its own is played by its family, always the same way; so
    // is one whose description is wrong, which the log tells.
    Wave Sound(const std::string& name) const;

    // A tune; a name that none was written for borrows one, always the same. Unheard, it has only its length.
    Wave Music(const std::string& name, bool heard) const;

  private:
    struct Entry {
        std::string name, text;
        int line;
    };
    static std::vector<Entry> Read(const char* file);
    static const Entry* Find(const std::vector<Entry>& entries, const std::string& name, bool families);

    std::vector<Entry> m_Effects, m_Tunes;
};

}  // namespace zel
