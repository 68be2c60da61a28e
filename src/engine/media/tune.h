// Music made from a text: instruments, parts of a few bars, and their order.
//
//     tempo 96                     quarters a minute
//     beats 3                      in a bar; 4 when not said
//     swing 0.6                    where in a beat its second half begins; 0.5 when not said
//     lead = triangle 1 0.5 0.3    an instrument: layers as in synth.h, whose pitch 1 is the note played
//
//     part verse
//     chords Am7 | F C | G/B | C
//     lead   e5 - g5 a5 | a5 - - . | …
//     pad    *
//     bass   R..R V.R.
//     snare  ..x. ..xo
//
//     play intro | verse verse bridge       what follows the "|" goes round for ever; without it the tune ends
//
// A bar is divided evenly among its steps; spaces are only for the eye. A line shorter than its part starts again.
//
//     c4 f#5 eb3     a note                       .       silence
//     1 2 3 …        the chord's tones, upwards   -       the note before is held
//     *              all of them                  +       joins notes that sound together
//     R V O          its root, deep; the fifth    X x o   a stroke, for drums: strong, plain, soft
//                    and the octave above it
//
// The chord's tones always lie around middle c, so that one chord leads to the next by small steps. Held ones move
// along when the chord changes.
#pragma once

#include "engine/media/synth.h"

namespace zel {

// `band` holds instruments that the tune may use; its own come first. A wave without length, and the reason in
// `failure`, when something is wrong. One that nobody will hear gets its length, but no samples.
Wave RenderTune(std::string_view band, std::string_view text, std::string& failure, bool heard = true);

}  // namespace zel
