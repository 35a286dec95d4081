using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A line that somebody of the team wrote, on the left with his name and face; the player's own on the right. A touch on another's opens what can be done about it.</summary>
public sealed class GUITeam_TeamChatSlot : GUIScrollViewChildBase
{
    /// <summary>Between the words and the edges of their bubble, both together.</summary>
    private const int Margin = 40;

    private const float RightEdge = 474;

    public SceneObject? Obj_Other;
    public SceneObject? Obj_Mine;
    public UILabel? Label_Other_Name;
    public UILabel? Label_Other_Text;
    public UILabel? Label_Other_Time;
    public UILabel? Label_Mine_Text;
    public UILabel? Label_Mine_Time;
    public UISprite? Spr_Other_PlayerIcon;
    public UISprite? Spr_Other_BG;
    public UISprite? Spr_Mine_BG;

    private TEAMCHAT line = new();

    public void SetInfo(TEAMCHAT entry)
    {
        line = entry;
        bool isMine = entry.uId == MainSystem.userId;
        string text = RuneClash.Media.BanWordData.Instance.Filter(entry.Text);
        string time = entry.GetTimeStampToString("HH:mm");
        // the side that isn't shown counts for the size of the row, too: nothing of an earlier line may be left there
        Obj_Mine.Show(true);
        Obj_Other.Show(true);
        Label_Mine_Text.Write(isMine ? text : "");
        Label_Mine_Time.Write(time);
        if (Spr_Mine_BG.IsAlive() && Label_Mine_Text.IsAlive())
        {
            float wide = isMine ? MathF.Ceiling(Label_Mine_Text.measuredSize.X) : Label_Mine_Text.width;
            Spr_Mine_BG.width = Margin + (int)wide;
            // its bubble ends at the right edge, however short it is
            Label_Mine_Text.Transform.LocalPosition = Label_Mine_Text.Transform.LocalPosition with
            {
                X = RightEdge - wide,
            };
        }
        // whatever name the line bears: the server only proves who sent it
        Label_Other_Name.Write(MainSystem.userData.GetTeamMember(entry.uId)?.nick ?? entry.Name);
        Label_Other_Text.Write(isMine ? "" : text);
        Label_Other_Time.Write(time);
        Pictures.ShowFace(Spr_Other_PlayerIcon, entry.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_Other_PlayerIcon, entry.rankId);
        if (Spr_Other_BG.IsAlive() && Label_Other_Text.IsAlive() && Label_Other_Name.IsAlive())
            Spr_Other_BG.width = Margin + (int)MathF.Ceiling(MathF.Max(Label_Other_Text.measuredSize.X, Label_Other_Name.measuredSize.X));
        UiRect.AnchorAll(Transform);
        Obj_Mine.Show(isMine);
        Obj_Other.Show(!isMine);
    }

    public override void OnClick()
    {
        if (line.uId != MainSystem.userId)
            GUITeam_ChatPopupMenu.Open(line);
    }
}

/// <summary>Something happened, a battle is over, or a day begins.</summary>
public sealed class GUITeam_TeamChatNoticeSlot : GUIScrollViewChildBase
{
    public UILabel? Label_Context;

    public void SetInfo(TEAMCHAT entry) =>
        Label_Context.Write(
            entry.FilterType != TeamChatFilter.Calendar
                ? entry.Text
                : StringTable.GetFormat(
                    "TEAM_MSG_CHAT_NOTICE_DATE",
                    entry.GetTimeStampToString("yyyy/MM/dd"),
                    StringTable.Get($"DAYOFWEEK_{entry.dateTime.DayOfWeek.ToString().ToUpperInvariant()}")
                )
        );
}

/// <summary>A face in place of words.</summary>
public sealed class GUITeam_TeamChatEmoticon : GUIScrollViewChildBase
{
    public SceneObject? Obj_Other;
    public SceneObject? Obj_Mine;
    public SceneObject? Emoticon_Other;
    public SceneObject? Emoticon_Mine;
    public UILabel? Label_Other_Name;
    public UILabel? Label_Other_Time;
    public UILabel? Label_Mine_Time;
    public UISprite? Spr_Other_Icon;
    public UISprite? Still_Other;
    public UISprite? Still_Mine;

    private readonly ShownEmoticon shown = new();

    /// <param name="playSound">It came just now.</param>
    public void Set(TEAMCHAT entry, bool playSound)
    {
        bool isMine = entry.uId == MainSystem.userId;
        Obj_Mine.Show(isMine);
        Obj_Other.Show(!isMine);
        (isMine ? Label_Mine_Time : Label_Other_Time).Write(entry.GetTimeStampToString("HH:mm"));
        Label_Other_Name.Write(MainSystem.userData.GetTeamMember(entry.uId)?.nick ?? entry.Name);
        Pictures.ShowFace(Spr_Other_Icon, entry.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_Other_Icon, entry.rankId);
        shown.Clear();
        if (DB.Instance.FindEmoticonProperty(entry.emoticonId) is not { } face)
            return;
        shown.Show(face, isMine ? Emoticon_Mine : Emoticon_Other, isMine ? Still_Mine : Still_Other);
        if (playSound)
            shown.Play(face, false);
    }

    protected override void HookDestroyed()
    {
        shown.Clear();
        base.HookDestroyed();
    }
}
