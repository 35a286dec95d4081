using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>What one wins in a mode on top of its box, for whoever thinks about taking a seat.</summary>
public sealed class OutGameModeRewardList_Type2 : Component
{
    /// <summary>Between the prizes and the edge of the ground, and the most that it may take.</summary>
    private const int M_OFFSET_BG_WIDTH = 40;
    private const int M_MAX_BG_WIDTH = 1100;

    public OutGameWinProgressSlot? OriginSlot;
    public Grid? List;
    public UILabel? Label_Title;
    public UISprite? Spr_BG;

    /// <summary>Its left edge stays where it is.</summary>
    public float left = -768;

    private Rows<OutGameWinProgressSlot>? slots;

    public void Initialize(List<ModeRewardProperty> rows, Modes? last)
    {
        if (!List.IsAlive() || !Spr_BG.IsAlive())
            return;
        bool isFirst = rows.Count == 0 || OutGameWinProgressSlot.IsFirstPhase(rows, last);
        List<ModeRewardProperty> prizes = rows.FindAll(row => OutGameWinProgressSlot.HasPrize(row, isFirst));
        this.Show(prizes.Count > 0);
        // of an older run only what is given once is gone
        Modes? before = isFirst && last != null ? new() { winRewardMax = last.winRewardMax } : null;
        slots ??= new(OriginSlot, List);
        slots.Show(
            prizes,
            (slot, row, _) => slot.SetInfo(row, before, isFirst, StringTable.GetFormat("MODE_RESERVATION_WIN_COUNT", row.WIN_COUNT))
        );
        Label_Title.Say(isFirst ? "MODE_FIRST_PRIZES" : "MODE_PRIZES");
        Spr_BG.width = Math.Clamp((int)(List.cellWidth * Math.Max(prizes.Count, 3)) + M_OFFSET_BG_WIDTH, 0, M_MAX_BG_WIDTH);
        Transform.LocalPosition = Transform.LocalPosition with { X = left + (Spr_BG.width / 2f) };
    }
}
