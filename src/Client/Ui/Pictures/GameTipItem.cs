namespace RuneClash.Lobby;

/// <summary>Shows a tip that suits the progress of the player.</summary>
public class GameTipItem : Component
{
    public SceneObject? rootToggle;
    public SceneObject? linkToggle;
    public UILabel? tipLabel;

    private List<GameTipProperty> dataList = [];
    private int index;

    public void InitForDefault(int point)
    {
        dataList = DB_OutGame.Instance.FindGameTipDataList(point);
        Init(true);
    }

    /// <summary>
    /// Shows a tip on how to win against the Herald with the id <paramref name="hrId"/>. If <paramref name="visible"/> is false, shows
    /// none.
    /// </summary>
    public void InitForWin(int point, int hrId, bool visible)
    {
        dataList = DB_OutGame.Instance.FindGameTipForWinDataList(point, hrId);
        Init(visible);
    }

    public void Init(bool visible)
    {
        bool isShown = visible && dataList.Count > 0;
        rootToggle.Show(isShown);
        if (!isShown)
            return;
        dataList.Shuffle(Chance.Whole());
        index = 0;
        Refresh();
    }

    public void Refresh()
    {
        tipLabel.Write(StringTable.Get(dataList[index].TIP_TEXT));
        linkToggle.Show(!string.IsNullOrEmpty(dataList[index].TIP_LINK));
    }

    [TrellisEventHandler]
    public void OnTipClick()
    {
        if (index >= dataList.Count)
            return;
        index = (index + 1) % dataList.Count;
        Refresh();
    }

    /// <summary>Opens the page to which the tip links.</summary>
    [TrellisEventHandler]
    public void OnLinkClick()
    {
        if (index < dataList.Count)
            Orvick.VelmoraSDK.ShowGameTip(dataList[index].TIP_LINK);
    }
}
