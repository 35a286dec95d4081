using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The rewards for certain numbers of victories in an arena mode.</summary>
public sealed class OutGameModeRewardList_Type2 : Component
{
    /// <summary>The background is this much wider than the space for the rewards.</summary>
    private const int M_OFFSET_BG_WIDTH = 40;

    /// <summary>The largest width of the background.</summary>
    private const int M_MAX_BG_WIDTH = 1100;

    public OutGameWinProgressSlot? OriginSlot;
    public Grid? List;
    public UILabel? Label_Title;
    public UISprite? Spr_BG;

    /// <summary>Position of the left edge. It stays the same when the width changes.</summary>
    public float left = -768;

    private Rows<OutGameWinProgressSlot>? slots;

    public void Initialize(List<ModeRewardProperty> rows, Modes? last)
    {
        if (!List.IsAlive() || !Spr_BG.IsAlive())
            return;
        bool isFirst = rows.Count == 0 || OutGameWinProgressSlot.IsFirstPhase(rows, last);
        List<ModeRewardProperty> prizes = rows.FindAll(row => OutGameWinProgressSlot.HasPrize(row, isFirst));
        this.Show(prizes.Count > 0);
        // Only first-time rewards are shown as taken. The player can get the repeat rewards again each time he joins the mode.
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
