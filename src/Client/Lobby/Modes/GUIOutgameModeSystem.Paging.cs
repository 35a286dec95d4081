using System.Collections;
using K.HTTP;

namespace RuneClash.Lobby;

// The player turns the pages of the arena, one for each mode.
public sealed partial class GUIOutgameModeSystem
{
    private const float LeaveTime = 0.2f;
    private const float ComeTime = 0.24f;
    private const float FadeTime = 0.3f;

    /// <summary>Distance by which a page moves sideways.</summary>
    private const float PageDistance = 420;

    private const string Dot = "radio_off";
    private const string OwnDot = "radio_on";

    private Routine? turn;

    /// <summary>Index of the mode to which the hint beside the left arrow leads, or -1.</summary>
    private int leftToolTipIndex = -1;

    /// <summary>Index of the mode to which the hint beside the right arrow leads, or -1.</summary>
    private int rightToolTipIndex = -1;

    private GUIModeSystemSlot? Other => CurrentSlot == Slot_One ? Slot_Two : Slot_One;

    [TrellisEventHandler]
    public void OnLeft() => Turn(ScrollIndex - 1);

    [TrellisEventHandler]
    public void OnRight() => Turn(ScrollIndex + 1);

    [TrellisEventHandler]
    public void OnLeftToolTipClick() => Turn(leftToolTipIndex);

    [TrellisEventHandler]
    public void OnRightToolTipClick() => Turn(rightToolTipIndex);

    /// <summary>Shows a mode without animation.</summary>
    internal void Jump(int index)
    {
        scrollIndex = index;
        RefreshAll();
    }

    private void Turn(int index)
    {
        if (index < 0 || index >= Modes.Count || index == ScrollIndex)
            return;
        // if the player clicks again, the last animation ends at once
        if (turn != null)
            EndTurn();
        if (CurrentSlot is not { } leaving || Other is not { } coming)
            return;
        int side = index > scrollIndex ? 1 : -1;
        scrollIndex = index;
        CurrentSlot = coming;
        coming.Show(true);
        coming.SetInfo(Modes[index], this);
        SetSeen(Modes[index]);
        SetBG(Modes[index].m_Table, true);
        RefreshLeftRightBtn();
        turn = RunRoutine(Turn(leaving, coming, side));
    }

    private IEnumerator Turn(GUIModeSystemSlot leaving, GUIModeSystemSlot coming, int side)
    {
        Place(coming, side * PageDistance, 0);
        PositionTween.Begin(leaving.Obj, LeaveTime, new(-side * PageDistance, 0, 0)).ease = TweenEase.In;
        AlphaTween.Begin(leaving.Obj, LeaveTime, 0);
        PositionTween.Begin(coming.Obj, ComeTime, Vec3.Zero).ease = TweenEase.Out;
        AlphaTween.Begin(coming.Obj, ComeTime, 1);
        yield return Wait.Seconds(ComeTime);
        turn = null;
        EndTurn();
    }

    /// <summary>
    /// Puts both pages to their final positions. This also happens when the player leaves the window during the animation.
    /// </summary>
    private void EndTurn()
    {
        EndRoutine(turn);
        turn = null;
        foreach (GUIModeSystemSlot? slot in (GUIModeSystemSlot?[])[Slot_One, Slot_Two])
        {
            if (!slot.IsAlive())
                continue;
            slot.Obj.Get<PositionTween>()?.Enabled = false;
            slot.Obj.Get<AlphaTween>()?.Enabled = false;
            Place(slot, 0, 1);
        }
        Other.Show(false);
    }

    private static void Place(GUIModeSystemSlot slot, float x, float alpha)
    {
        slot.Transform.LocalPosition = new(x, 0, 0);
        slot.Obj.Get<Panel>()?.alpha = alpha;
    }

    private void SetBG(ModeConfigProperty? row, bool useFlip)
    {
        if (!Tex_BG.IsAlive() || !Tex_BG_FadeOut.IsAlive())
            return;
        Texture? old = Tex_BG.mainTexture;
        Tex_BG.mainTexture = MainSystem.TextureManager.GetTexture(row?.MODE_BG_IMAGE ?? OutGameBg.GetTierBgPathName());
        Tex_BG_FadeOut.mainTexture = old;
        Tex_BG.alpha = useFlip ? 0 : 1;
        AlphaTween.Begin(Tex_BG.Obj, useFlip ? FadeTime : 0, 1);
    }

    private void RefreshLeftRightBtn()
    {
        bool isList = SelectData == null;
        Btn_Left.Show(isList && ScrollIndex > 0);
        Btn_Right.Show(isList && ScrollIndex < Modes.Count - 1);
        (leftToolTipIndex, string left) = FindNews(Enumerable.Range(0, ScrollIndex).Reverse());
        (rightToolTipIndex, string right) = FindNews(Enumerable.Range(ScrollIndex + 1, Math.Max(0, Modes.Count - ScrollIndex - 1)));
        Obj_LeftTooltip.Show(isList && left != "");
        Obj_RightTooltip.Show(isList && right != "");
        Label_LeftTooltip.Write(left);
        Label_RightTooltip.Write(right);
        for (int i = 0; i < Switch_Dot.Length; i++)
        {
            Switch_Dot[i].Show(isList && Modes.Count > 1 && i < Modes.Count);
            Switch_Dot[i].OrNone()?.spriteName = i == ScrollIndex ? OwnDot : Dot;
        }
        Table_Dot.OrNone()?.Reposition();
    }

    /// <summary>Finds the nearest mode that was announced or opened since the player last saw it. Index -1 if there is none.</summary>
    private (int Index, string Text) FindNews(IEnumerable<int> indices)
    {
        long now = KServerTime.GetTime();
        foreach (int i in indices)
        {
            ModeInfo mode = Modes[i].m_Info!;
            long seen = UserData.GetArenaModeSeenTimestamp(Modes[i].m_Table!.MODE_ID);
            if (seen < mode.reservation && now <= mode.open)
                return (i, StringTable.Get("TXT_EVENT_REGIST_NOTICE"));
            if (seen < mode.open && now > mode.open)
                return (i, StringTable.Get("TXT_EVENT_START_NOTICE"));
        }
        return (-1, "");
    }
}
