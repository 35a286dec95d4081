using K.Utils;

namespace RuneClash.Accounts;

// Data about live battles that the player can watch. `lumenTvNoticeDatas` are those of friends and team members that began while the main
// screen of the lobby was not shown.
public sealed partial class UserData
{
    public List<LumenTVShortCutData> lumenTvNoticeDatas = [];

    /// <summary>Colours of the Heralds whose battles Lumen TV shows.</summary>
    public enumCardColor lumenTV_Heralds = enumCardColor.ALL;

    public long ObserverLastCheckTime_Team { get; set; }

    public long ObserverLastCheckTime_Friend { get; set; }

    public void SetLumenTvNoticeData(long uid, string name, long timeStamp)
    {
        if (lumenTvNoticeDatas.Find(notice => notice.uid == uid) is { } held)
            held.timeStamp = timeStamp;
        else
            lumenTvNoticeDatas.Add(
                new LumenTVShortCutData
                {
                    uid = uid,
                    name = name,
                    timeStamp = timeStamp,
                }
            );
    }

    public void RemoveLumenTvNoticeData(long uid)
    {
        int held = lumenTvNoticeDatas.FindIndex(notice => notice.uid == uid);
        if (held >= 0)
            lumenTvNoticeDatas.RemoveAt(held);
    }

    public LumenTVShortCutData? GetLumenTvNoticeData() => lumenTvNoticeDatas.MaxBy(static notice => notice.timeStamp);

    public void ClearLumenTvNoticeData() => lumenTvNoticeDatas.Clear();

    public enumCardColor GetLumenTV_Heralds()
    {
        Load_LumenTVHeralds(out lumenTV_Heralds);
        return lumenTV_Heralds;
    }

    public static void Load_LumenTVHeralds(out enumCardColor colors) =>
        colors = (enumCardColor)Prefs.GetInt("LumenTV_Filter", (int)enumCardColor.ALL);

    public static void SettLumenTV_Colors(enumCardColor colors) => Prefs.SetInt("LumenTV_Filter", (int)colors);
}
