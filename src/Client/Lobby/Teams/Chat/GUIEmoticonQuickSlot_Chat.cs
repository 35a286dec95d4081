using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The faces that the player has at hand, one touch away, and behind a button all that he owns.</summary>
public sealed class GUIEmoticonQuickSlot_Chat : GUIEmoticonQuickSlotBase
{
    /// <summary>Buttons with a picture each.</summary>
    public UISprite?[] m_Slots = [];

    public UIReuseScrollView? m_ScrollView;

    /// <summary>What lies below them, and the room that they have.</summary>
    public UIWidget? ground;
    public UIWidget? grid;

    /// <summary>So many rows are seen at once; the board is as high as it has to be.</summary>
    private const int MostRows = 3;
    private const int Columns = 5;
    private const int Margin = 38;

    private List<Emoticon> datas = [];
    private Action<int>? say;

    private static UserData User => MainSystem.userData;

    /// <summary>The chat has limits of its own.</summary>
    protected override int Limit => int.MaxValue;

    protected override (int Pause, int Ban) Times => (0, 0);

    /// <summary>Who wants to hear none in battles may still send some here.</summary>
    protected override bool IsMute => false;

    public void Initialize(Action<int> say)
    {
        this.say = say;
        Initialize();
    }

    public override void InitEmoticonData()
    {
        List<Emoticon> atHand = User.GetEquipedEmoticons();
        datas = [.. atHand, .. User.GetOwnedUnEquipEmoticons().OrderBy(static own => own.SortId)];
        for (int i = 0; i < m_Slots.Length; i++)
        {
            EmoticonProperty? row = i < atHand.Count ? DB.Instance.FindEmoticonProperty(atHand[i].emoticonId) : null;
            m_Slots[i].Show(row != null);
            if (row != null)
                Pictures.Show(m_Slots[i], row.ATLAS, row.IMAGE);
        }
    }

    [TrellisEventHandler]
    public void OnClick(int slot)
    {
        if (slot >= datas.Count)
            return;
        Send(datas[slot].emoticonId);
        // his team gets one face
        UICamera.ExpectDoubleClick();
    }

    [TrellisEventHandler]
    public void OnClickBtn()
    {
        if (Obj_EmoticonList is { OwnActive: true })
            SetOff();
        else
            SetOn();
    }

    public override void SetOn()
    {
        base.SetOn();
        Fit();
        m_ScrollView
            .OrNone()
            ?.Init(
                datas.Count,
                (item, index) => item.Target?.Get<GUIEmoticonSimpleSlot>()?.SetIcon(datas[index].emoticonId, this),
                null,
                GUIScrollViewScrollType.Top
            );
    }

    private void Fit()
    {
        if (!ground.IsAlive() || !grid.IsAlive() || !m_ScrollView.IsAlive())
            return;
        int rows = int.Clamp((datas.Count + Columns - 1) / Columns, 1, MostRows);
        grid.height = (int)(rows * m_ScrollView.CellHeight);
        ground.height = grid.height + Margin;
        ground.Transform.LocalPosition = grid.Transform.LocalPosition = new Vec3(0, ground.height / 2f, 0);
        UiRect.AnchorAll(grid.Transform);
    }

    protected override bool Send(int emoticonId)
    {
        say?.Invoke(emoticonId);
        return true;
    }
}
