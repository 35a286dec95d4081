using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// Sends emoticons to the team chat. The equipped ones have buttons of their own, and another button opens a list of all.
/// </summary>
public sealed class GUIEmoticonQuickSlot_Chat : GUIEmoticonQuickSlotBase
{
    /// <summary>Buttons of the equipped emoticons.</summary>
    public UISprite?[] m_Slots = [];

    public UIReuseScrollView? m_ScrollView;

    /// <summary>Background of the list.</summary>
    public UIWidget? ground;

    /// <summary>Visible part of the list.</summary>
    public UIWidget? grid;

    /// <summary>The list grows with the number of emoticons up to this number of rows.</summary>
    private const int MostRows = 3;
    private const int Columns = 5;
    private const int Margin = 38;

    private List<Emoticon> datas = [];
    private Action<int>? say;

    private static UserData User => MainSystem.userData;

    /// <summary>
    /// The number of emoticons is not limited here, because <see cref="TeamChatManager"/> counts them as messages and limits those.
    /// </summary>
    protected override int Limit => int.MaxValue;

    protected override (int Pause, int Ban) Times => (0, 0);

    /// <summary>Always false, because the player can mute emoticons in battles only.</summary>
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
        // a double click must not send the emoticon twice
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

    /// <summary>Opens the list. The player may have got another emoticon while a window covered the chat.</summary>
    public override void SetOn()
    {
        base.SetOn();
        InitEmoticonData();
        Fit();
        m_ScrollView
            .OrNone()
            ?.Init(
                datas.Count,
                (item, index) => item.Target?.Get<GUIEmoticonSimpleSlot>()?.SetIcon(datas[index].emoticonId, this),
                scrollType: GUIScrollViewScrollType.Top
            );
    }

    private void Fit()
    {
        if (!ground.IsAlive() || !grid.IsAlive() || !m_ScrollView.IsAlive())
            return;
        int rows = int.Max(1, (datas.Count + Columns - 1) / Columns);
        grid.height = (int)(int.Min(rows, MostRows) * m_ScrollView.CellHeight);
        m_ScrollView.verticalBar.Show(rows > MostRows);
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
