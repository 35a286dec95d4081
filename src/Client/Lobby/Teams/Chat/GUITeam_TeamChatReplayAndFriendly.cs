/*
 * Fills one chat row for three kinds of offers and runs the action that fits the kind. SetInfo
 * stores the entry and chooses sign, text and button label, and OnClick_Act later branches on the
 * same stored entry. The two must therefore agree on the kinds: a new one needs a case in both, or
 * it would look like a card request but act like a match request.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A match request, a shared replay or a card request in the chat, with a button for it.</summary>
public sealed class GUITeam_TeamChatReplayAndFriendly : GUIScrollViewChildBase
{
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_Sign;
    public UILabel? Label_Name;
    public UILabel? Label_Text;
    public UILabel? Label_Button;
    public GrayButtonController? Btn_Challenge;

    private TEAMCHAT offer = new();

    private static UserData User => MainSystem.userData;

    public void SetInfo(TEAMCHAT entry)
    {
        offer = entry;
        bool isMine = entry.uId == MainSystem.userId;
        // Current member data wins over what the entry holds, which serves as fallback when the
        // sender isn't found in the team.
        TeamMember? member = User.GetTeamMember(entry.uId);
        Pictures.ShowFace(Spr_PlayerIcon, member?.iconId ?? entry.iconId);
        Label_Name.Write(member?.nick ?? entry.Name);
        switch (entry.FilterType)
        {
            case TeamChatFilter.FriendlyMatch:
                Write("mode_friendly", StringTable.Get("TEAM_OFFER_MATCH"), isMine ? "TEAM_BTN_TAKE_BACK" : "TEAM_BTN_SIT_DOWN");
                break;
            case TeamChatFilter.Replay:
                Write("icon_replay", StringTable.Get("TEAM_OFFER_REPLAY"), "TEAM_BTN_WATCH");
                break;
            default:
                Write(
                    "icon_deck",
                    StringTable.GetFormat("TEAM_OFFER_CARD", entry.exchangeAmount, GUITeam_CardExchangeSlot.NameOf(entry.cardId)),
                    "TEAM_BTN_LOOK"
                );
                break;
        }
        // The condition is true just for another member's match request while
        // TeamHelper.isMatching is set, so the player's own request isn't affected and can still
        // be taken back.
        Btn_Challenge.OrNone()?.SetTrigger(entry.FilterType == TeamChatFilter.FriendlyMatch && !isMine && TeamHelper.isMatching, true);
    }

    [TrellisEventHandler]
    public void OnClick_Act()
    {
        // The kind is tested before the owner, because ownership matters for match requests alone.
        // The player's own replay is watched and his own card request leads to the exchange page,
        // like those of others.
        if (offer.FilterType == TeamChatFilter.Replay)
            Watch(offer.replaySn);
        else if (offer.FilterType == TeamChatFilter.CardExchange)
            Obj.Above<GUITeam_Main>()?.OnClick_CardExchange();
        else if (offer.uId == MainSystem.userId)
            GUITeam_FriendlyMatch.OnPopup_CancelFriendlyMatch();
        else
            GUITeam_FriendlyMatchSlot.Enter(offer);
    }

    /// <summary>
    /// Opens a shared replay. First requests the header of the replay if the client doesn't have it yet, because the chat entry doesn't
    /// contain it.
    /// </summary>
    private static void Watch(long sn)
    {
        if (User.FindSharedReplayBySn(sn) is { } known)
        {
            UISocialReplayPopup.Open(known);
            return;
        }
        Server.Ask<ReplayListResponse>(
            new ReplayListRequest([sn]),
            _ =>
            {
                // The reply itself is ignored and the header is looked up again, so this relies on
                // the reply's data being in User by now. If it isn't there, the player gets a
                // message instead of a popup.
                if (User.FindSharedReplayBySn(sn) is { } header)
                    UISocialReplayPopup.Open(header);
                else
                    MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_SERVER_NO_REPLAY"));
            },
            Server.Stay
        );
    }

    /// <summary>
    /// The text arrives already translated, because a card request has an amount and a name filled
    /// in, while the button is passed as a string key.
    /// </summary>
    private void Write(string sign, string text, string button)
    {
        Pictures.Show(Spr_Sign, "Ui_Common", sign);
        Label_Text.Write(text);
        Label_Button.Say(button);
    }
}
