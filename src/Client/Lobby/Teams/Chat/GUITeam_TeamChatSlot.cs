using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// A chat line. Lines of other members are on the left, with name and icon, and a click on them opens a menu. The player's own lines are on
/// the right.
/// </summary>
public sealed class GUITeam_TeamChatSlot : GUIScrollViewChildBase
{
    /// <summary>Left and right margin together, between the text and the edges of its bubble.</summary>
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
        // The height of the row includes `Obj_Mine` and `Obj_Other`, even the one that is hidden at the end. So show both until their
        // anchors are applied, and clear the text of the hidden one, which may be from an earlier line.
        Obj_Mine.Show(true);
        Obj_Other.Show(true);
        Label_Mine_Text.Write(isMine ? text : "");
        Label_Mine_Time.Write(time);
        if (Spr_Mine_BG.IsAlive() && Label_Mine_Text.IsAlive())
        {
            float wide = isMine ? MathF.Ceiling(Label_Mine_Text.measuredSize.X) : Label_Mine_Text.width;
            Spr_Mine_BG.width = Margin + (int)wide;
            // the bubble ends at the right edge, whatever its width
            Label_Mine_Text.Transform.LocalPosition = Label_Mine_Text.Transform.LocalPosition with
            {
                X = RightEdge - wide,
            };
        }
        // prefer the member's name, because the server does not check the name in the message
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

/// <summary>A notice in the chat, or the date above the first entry of a day.</summary>
public sealed class GUITeam_TeamChatNoticeSlot : GUIScrollViewChildBase
{
    public UILabel? Label_Context;

    public void SetInfo(TEAMCHAT entry) => Label_Context.Write(entry.FilterType == TeamChatFilter.Calendar ? DateOf(entry) : entry.Text);

    private static string DateOf(TEAMCHAT entry)
    {
        string weekday = StringTable.Get($"DAYOFWEEK_{entry.dateTime.DayOfWeek.ToString().ToUpperInvariant()}");
        return StringTable.GetFormat("TEAM_MSG_CHAT_NOTICE_DATE", entry.GetTimeStampToString("yyyy/MM/dd"), weekday);
    }
}

/// <summary>An emoticon in the chat.</summary>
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

    /// <param name="playSound">Whether the emoticon has just arrived.</param>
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
