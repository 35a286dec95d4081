namespace RuneClash.Battle;

/// <summary>Shows what players and spectators say to each other, at the side of the player whom it concerns.</summary>
public sealed class GUIEmoticon : Component
{
    public GUIEmoticonSlot? LeftSlot;
    public GUIEmoticonSlot? RightSlot;
    public GUIEmoticonSlot? OriginObserverSlot;
    public UIWidget? ObserverLeftPosition;
    public UIWidget? ObserverRightPosition;
    public int m_ObserverEmoticonRandomYPos = 100;

    /// <summary>More than any balloon needs for itself.</summary>
    private const int DepthOfOne = 100;

    private readonly List<GUIEmoticonSlot> leftCrowd = [];
    private readonly List<GUIEmoticonSlot> rightCrowd = [];

    public void Initialize()
    {
        LeftSlot.OrNone()?.SetLeftRight(true);
        RightSlot.OrNone()?.SetLeftRight(false);
        LeftSlot.OrNone()?.Hide();
        RightSlot.OrNone()?.Hide();
        EmoticonManager.Instance.LoadAll();
        InitEmoticonObserverSlots();
    }

    /// <summary>What a player says next takes the place of what he said last.</summary>
    public void RecvMsg(bool isLeft, int emoticonID)
    {
        if (RowOf(emoticonID) is not { } row || (isLeft ? LeftSlot : RightSlot).OrNone() is not { } slot)
            return;
        slot.Show();
        slot.OnPlayEmoticon(row, null, 0, false);
    }

    public void RecvObserverMsg(bool isLeft, int emoticonId)
    {
        List<GUIEmoticonSlot> slots = isLeft ? leftCrowd : rightCrowd;
        if (RowOf(emoticonId) is not { } row || slots.Count == 0)
            return;
        GUIEmoticonSlot slot = slots.Find(static free => !free.IsCanUse()) ?? slots.MaxBy(static busy => busy.GetStartOverTime())!;
        slot.Show();
        slot.SetLeftRight(isLeft);
        slot.SetCustomDepth(0);
        // who fights hears only his opponent
        slot.OnPlayEmoticon(
            row,
            isLeft ? ObserverLeftPosition : ObserverRightPosition,
            m_ObserverEmoticonRandomYPos,
            MainSystem.GameMain.GetBottomUser() == MainSystem.userId
        );
        // what was said before can still be read to its end
        foreach (
            (int place, GUIEmoticonSlot said) in slots
                .Where(static busy => busy.IsCanUse())
                .OrderBy(static busy => busy.GetStartOverTime())
                .Index()
        )
            said.SetCustomDepth(place * DepthOfOne);
    }

    private static EmoticonProperty? RowOf(int id) =>
        SceneGame.Instance == null || UserData.Option_Emoticon_Mute ? null : DB.Instance.FindEmoticonProperty(id);

    private void InitEmoticonObserverSlots()
    {
        foreach (GUIEmoticonSlot old in leftCrowd.Concat(rightCrowd))
            Engine.Destroy(old.OrNone()?.Obj);
        leftCrowd.Clear();
        rightCrowd.Clear();
        if (!OriginObserverSlot.IsAlive())
            return;
        OriginObserverSlot.Hide();
        for (int i = 0; i < DB.Instance.ConfigData.SPECTATE_EMOTICON_SHOW_LIMIT; i++)
        {
            leftCrowd.Add(Copy(OriginObserverSlot));
            rightCrowd.Add(Copy(OriginObserverSlot));
        }
    }

    private GUIEmoticonSlot Copy(GUIEmoticonSlot origin)
    {
        GUIEmoticonSlot copy = Engine.Copy(origin.Obj, Transform).Get<GUIEmoticonSlot>()!;
        copy.Hide();
        return copy;
    }
}
