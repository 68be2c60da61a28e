/*
 * Draws how many panels each kind gets, scatters them over the board and checks whether one of the
 * two main kinds can be traced. m_GenNums holds the counts and m_Map the board; show() copies both
 * into the fields and the label, and OnType() carries typed numbers back into m_Map. OnStart()
 * makes the fields, which has to happen before the first show().
 */
#include "devscenes/panel_generate.h"

#include "app/util/random.h"
#include "battle/model/chain.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(PanelGenerate, m_GenNums, m_TempIdxList, m_1stPanelNum, m_2ndPanelNum, m_IsPrimaryChainCheck, m_CheckLoopNum,
       Grid_Board, Cell, Label_Counts, Label_Many, OnClickDeal, OnClickCounts, OnClickMany, OnType)

static std::size_t At(int i) { return static_cast<std::size_t>(i); }

static std::uint32_t ColourOf(int kind) {
    switch (kind) {
        case 2:
            return 0x00ff00;
        case 3:
            return 0xff0000;
        case 4:
            return 0x000000;
        default:
            return 0xffffff;
    }
}

void PanelGenerate::OnStart() {
    for (int i = 0; i < kSize * kSize; ++i)
        m_Fields.push_back(Instantiate(Cell, &Grid_Board->Host())->Get<InputField>());
    Cell->SetActive(false);
    Grid_Board->Reposition();
    Label_Many->text = fmt::format("Generate x {}", m_CheckLoopNum);
    OnClickDeal();
}

// Each give() takes a kind out of left, so none gets two counts. The main kinds are drawn first,
// which needs at least two entries in m_TempIdxList.
void PanelGenerate::decidePanelDistribution() {
    List<int> left = m_TempIdxList;
    const auto give = [&](int count) {
        const int kind = UniUtil::TakeRandom(left);
        m_GenNums[At(kind)] = count;
        return kind + 1;
    };
    m_PrimaryIdxs = {give(m_1stPanelNum), 0};
    m_PrimaryIdxs[1] = give(m_2ndPanelNum);
    int rest = kSize * kSize - m_1stPanelNum - m_2ndPanelNum;
    while (left.Count() > 1) {
        // With 14 panels for two kinds the bound is 14 - 2 + 2 = 14; as Range leaves out its end,
        // at least 1 remains for the last kind.
        const int count = Random::Range(1, std::max(rest - left.Count() + 2, 2));
        give(count);
        rest -= count;
    }
    if (!left.empty()) give(rest);
}

bool PanelGenerate::generateInGameStart() {
    decidePanelDistribution();
    List<int> cells;
    for (int i = 0; i < kSize * kSize; ++i) cells.push_back(i);
    m_Map = {};
    for (int kind = 1; kind <= m_GenNums.Count(); ++kind)
        for (int i = 0; i < m_GenNums[At(kind - 1)] && !cells.empty(); ++i) {
            // Taken out of cells, so no place is dealt twice; cell 17 becomes row 2, column 5.
            const int cell = UniUtil::TakeRandom(cells);
            m_Map[At(cell / kSize)][At(cell % kSize)] = kind;
        }
    const bool can = std::ranges::any_of(m_PrimaryIdxs, [&](int kind) { return IsAbleChain(kind, m_Map); });
    // The setting governs the message alone; the result is returned either way, so OnClickMany()
    // can count with it off.
    if (m_IsPrimaryChainCheck && !can) LogError("1stと2ndの両方でなぞれませんでした！");
    return can;
}

void PanelGenerate::show() {
    // Setting a value can lead to OnType(), which would read fields not yet filled and put their
    // old numbers back into m_Map.
    m_IsShowing = true;
    for (int i = 0; i < m_Fields.Count(); ++i) {
        const int kind = m_Map[At(i / kSize)][At(i % kSize)];
        m_Fields[At(i)]->textColor = Color::Hex(ColourOf(kind));
        m_Fields[At(i)]->SetValue(std::to_string(kind));
    }
    m_IsShowing = false;
    Label_Counts->text.clear();
    for (int kind = 1; kind <= m_GenNums.Count(); ++kind)
        Label_Counts->text += fmt::format("[{:06x}]{}[-]: {}\n", ColourOf(kind), kind, m_GenNums[At(kind - 1)]);
}

void PanelGenerate::OnType() {
    if (m_IsShowing) return;
    for (int i = 0; i < m_Fields.Count(); ++i) {
        if (!m_Fields[At(i)]) continue;  // whoever still types when the scene ends
        int& kind = m_Map[At(i / kSize)][At(i % kSize)];
        kind = ParseNumber(m_Fields[At(i)]->value).value_or(kind);
        m_Fields[At(i)]->textColor = Color::Hex(ColourOf(kind));
    }
}

// A field being typed in is left alone, so that it may be empty for a moment; once left, it shows
// what m_Map holds.
void PanelGenerate::OnFrame() {
    for (int i = 0; i < m_Fields.Count(); ++i)  // what isn't a number has changed nothing
        if (!m_Fields[At(i)]->IsSelected())
            m_Fields[At(i)]->SetValue(std::to_string(m_Map[At(i / kSize)][At(i % kSize)]));
}

void PanelGenerate::OnClickDeal() {
    generateInGameStart();
    show();
}
void PanelGenerate::OnClickCounts() {
    decidePanelDistribution();
    show();
}
void PanelGenerate::OnClickMany() {
    int stuck = 0;
    for (int i = 0; i < m_CheckLoopNum; ++i) stuck += !generateInGameStart();
    // show() rewrites the label, so the line about stuck boards has to come after it.
    show();
    Label_Counts->text += fmt::format("\nなぞれない盤 {}", stuck);
}

}  // namespace zel
