/*
 * Opens the team windows on an invented team whose data are built here. Demos for a player with a
 * team go through With, which calls Join to set limits, missions, team, chat and card requests
 * before the action runs; Open adds the main team window and one of its pages. Demos for a player
 * without a team call LobbyDemos.Enter directly and set up just what their window needs. The state
 * lives in shared objects such as MainSystem.userData, TeamHelper and TeamChatManager. Team, chat
 * and requests refer to the same people, because member k has the uid Mate + k and the name
 * Names[k].
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of the windows about teams.</summary>
internal static class TeamDemos
{
    /// <summary>
    /// The uid of the first team mate. The others follow without gaps, so Mate + 2 is Names[2],
    /// Button Harrow.
    /// </summary>
    private const long Mate = DemoPlayer.FirstFriend;

    /// <summary>
    /// The length of this array is the number of members that TeamNumber creates. The chat uses
    /// fixed indexes up to 6, and so does Requests, so the array needs at least seven names.
    /// </summary>
    private static readonly string[] Names =
    [
        "Pewter Wren",
        "Old Ashpan",
        "Button Harrow",
        "Quillon Reef",
        "Lady Plumbago",
        "Madame Brasier",
        "Wick Sister",
    ];

    /// <summary>The chat with all kinds of entries.</summary>
    [Demo]
    public static void Chat() => Open(UITeamMainStatus.Chat);

    /// <summary>
    /// The callback runs after the page is ready, so the quick slot can be switched on. Join has
    /// equipped the emoticons that the slot offers.
    /// </summary>
    [Demo]
    public static void ChatFaces() => Open(UITeamMainStatus.Chat, null, static view => view.m_Chat!.m_EmoticonQuickSlot!.SetOn());

    [Demo]
    public static void Notice() => Open(UITeamMainStatus.Info, null, static view => view.m_Info!.OnClick_EditNotice());

    [Demo]
    public static void Members() => Open(UITeamMainStatus.Info);

    [Demo]
    public static void Matches() => Open(UITeamMainStatus.FriendlyMatch);

    /// <summary>The player waits for an opponent from his team. His Herald wears another skin.</summary>
    [Demo]
    public static void MatchesAsked() =>
        Open(
            UITeamMainStatus.FriendlyMatch,
            static () =>
            {
                // This runs after Join and before the window opens, so the page is built with the
                // search for an opponent already going on.
                TeamHelper.isMatching = true;
                // The skin table must contain a skin for the Herald of the current deck, as First
                // throws when it finds none.
                int herald = MainSystem.userData.GetCurrentDeck()!.hrId;
                MainSystem.userData.Parse_HeraldSkin(
                    new Card
                    {
                        cardBaseId = herald,
                        skinId = DB.Instance.HRSkinTable.Values.First(skin => skin.CARD_BASE_ID == herald).SKIN_ID,
                    }
                );
            }
        );

    /// <summary>The player has requested a card some time ago.</summary>
    [Demo]
    public static void CardSwap() =>
        Open(
            UITeamMainStatus.CardExchange,
            static () => MainSystem.userData.Parse_ResponseCardExchange(CardRequest(MainSystem.userId, 2402, 90_000))
        );

    [Demo]
    public static void CardSwapWithoutWish() => Open(UITeamMainStatus.CardExchange);

    /// <summary>
    /// Needs a team but not the team window, so it uses With and opens the card book in its mode
    /// for choosing a card to request.
    /// </summary>
    [Demo]
    public static void AskForWhich() =>
        With(static () =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_CardBook>(static window => window.GetUI<CardBookUI>()?.Begin(CardBookUIType.CardExchange))
        );

    [Demo]
    public static void TeamShop() => Open(UITeamMainStatus.Shop);

    /// <summary>The oldest entries of the chat.</summary>
    [Demo]
    public static void ChatBefore() => Open(UITeamMainStatus.Chat, null, static view => view.m_Chat!.m_ScrollView!.MoveToTop());

    /// <summary>A team member has bought the Lumen Pass, so the player can take a gift.</summary>
    [Demo]
    public static void ChatGift() => Open(UITeamMainStatus.Chat, null, static view => view.m_Chat!.GoToFirstLumenPassReward());

    /// <summary>A lesson explains teams to a player who is looking for one for the first time.</summary>
    [Demo]
    public static void Lesson() =>
        LobbyDemos.Enter(static _ =>
        {
            // The lesson has to be forgotten before the window opens, otherwise it would count as
            // seen. The player stays without a team, so this goes past With.
            Tutorial.LessonWindowDemos.Forget(7);
            ShowTeamSearch();
        });

    /// <summary>
    /// The lesson is forgotten before the window opens, and the check that can start it runs after
    /// the page has been filled, so it finds the page in place.
    /// </summary>
    [Demo]
    public static void SwapLesson() =>
        Open(
            UITeamMainStatus.CardExchange,
            static () => Tutorial.LessonWindowDemos.Forget(8),
            static _ => Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Team_CardExchange)
        );

    [Demo]
    public static void ShopLesson() =>
        Open(
            UITeamMainStatus.Shop,
            static () => Tutorial.LessonWindowDemos.Forget(9),
            static _ => Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Team_Shop)
        );

    [Demo]
    public static void Search() => LobbyDemos.Enter(static _ => ShowTeamSearch());

    /// <summary>
    /// Without a team the popup creates a new one. Change passes the player's team to the same
    /// popup to edit it.
    /// </summary>
    [Demo]
    public static void Found() => LobbyDemos.Enter(static _ => GUITeam_PopupCreate.Open(null));

    [Demo]
    public static void Change() => With(static () => GUITeam_PopupCreate.Open(MainSystem.userData.PlayerTeam));

    [Demo]
    public static void Signs() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamSelectSticker>(static window =>
                window.GetUI<GUITeam_SelectSticker>()!.Begin(3, static _ => { })
            )
        );

    /// <summary>A closed team, seen by a player without a team.</summary>
    [Demo]
    public static void Info() =>
        LobbyDemos.Enter(static _ =>
        {
            // Join does not run here because the player must have no team, so the limits and
            // missions that it would set are set separately. Team number 0 is closed, since
            // isPublic is false when the number is divisible by 3.
            SetLimits();
            SetMissions(KServerTime.GetTime());
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamInfo>(static window =>
                window.GetUI<GUITeam_Info>()!.Initialize(TeamNumber(0), joinReq: false, isSimple: true)
            );
        });

    [Demo]
    public static void Mission() => With(static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionProcess>());

    [Demo]
    public static void Steps() => With(static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionTierListPopup>());

    [Demo]
    public static void Shares() => With(static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamContributeListPopup>());

    [Demo]
    public static void Invite() => With(static () => GUITeam_InviteTypeSelect.Open(MainSystem.userData.PlayerTeam!));

    /// <summary>
    /// The three applicants take the last names backwards: Wick Sister, Madame Brasier and Lady
    /// Plumbago, with 120, 190 and 260 points.
    /// </summary>
    [Demo]
    public static void Requests() =>
        With(static () =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamJoinRequestList>(static window =>
                window
                    .GetUI<GUITeam_JoinRequestList>()!
                    .Fill([
                        .. Enumerable
                            .Range(0, 3)
                            .Select(static i => new TeamJoinUser
                            {
                                uid = 70 + i,
                                nick = Names[6 - i],
                                iconId = 3 + i,
                                seasonRank = 2 + i,
                                seasonPoint = 120 + (70 * i),
                                lastHrId = 1201,
                            }),
                    ])
            )
        );

    /// <summary>
    /// Join inserts the player at index 0, so index 2 is Names[1], Old Ashpan, an ordinary member.
    /// The menu is opened as the master sees it.
    /// </summary>
    [Demo]
    public static void MemberMenu() =>
        Open(
            UITeamMainStatus.Info,
            null,
            static view =>
                GUITeam_MemberPopupMenu.Open(view.m_Info!, MainSystem.userData.PlayerTeam!.members[2], isMaster: true, isPopup: false)
        );

    /// <summary>
    /// Index 1 is the first team mate, because the player himself is at 0. He has clearance 2, so
    /// the window starts from the grade below the master.
    /// </summary>
    [Demo]
    public static void Grade() =>
        Open(
            UITeamMainStatus.Info,
            before: null,
            static view =>
                MainSystem.GUIMgr.ShowUI<GUIWindow_TeamGradeChange>(window =>
                    window.GetUI<GUITeam_ChangeGrade>()!.Begin(view.m_Info!, MainSystem.userData.PlayerTeam!.members[1])
                )
        );

    /// <summary>
    /// The tag 9 is the one that Join gives to the player's team, so the entry belongs to his own
    /// chat.
    /// </summary>
    [Demo]
    public static void ChatMenu() => With(static () => GUITeam_ChatPopupMenu.Open(new TEAMCHAT(Mate, "9", Names[0], "", 5, 0, false)));

    /// <summary>Puts the player into a team with a chat, a request for a friendly match, and requests for cards.</summary>
    internal static void With(Action then) =>
        LobbyDemos.Enter(_ =>
        {
            Join();
            then();
        });

    /// <summary>
    /// Shows one page of the team window. The steps run in this order: Join, before, the window
    /// with its page, the page's data, then. Use before for state that the page reads while it is
    /// built, and then for actions on the finished page.
    /// </summary>
    private static void Open(UITeamMainStatus page, Action? before = null, Action<GUITeam_Main>? then = null) =>
        With(() =>
        {
            before?.Invoke();
            MainSystem.GUIMgr.ShowUI<GUIWindow_Team>(window =>
            {
                GUITeam view = window.GetUI<GUITeam>()!;
                view.InitRefresh(page);
                // The card exchange and the team shop need a further call after InitRefresh. The
                // shop's offers are passed in here and have 25,000 seconds left until they change.
                if (page == UITeamMainStatus.CardExchange)
                    view.Team_Main!.m_CardExchange!.Begin(GUIScrollViewScrollType.Top);
                else if (page == UITeamMainStatus.Shop)
                    view.Team_Main!.m_Shop!.Show(
                        new() { nextRefreshTimestamp = (int)KServerTime.GetTime() + 25_000, list = [.. ShopCards()] },
                        GUIScrollViewScrollType.Top
                    );
                then?.Invoke(view.Team_Main!);
            });
        });

    /// <summary>
    /// Shows the search as a player without a team sees it. Join has not run on this path, so the
    /// limits are set here before the view is used. The nine teams are numbers 0 to 8.
    /// </summary>
    private static void ShowTeamSearch() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_Team>(static window =>
        {
            SetLimits();
            GUITeam view = window.GetUI<GUITeam>()!;
            view.InitRefresh(UITeamMainStatus.Chat);
            view.Team_Search!.Show([.. Enumerable.Range(0, 9).Select(TeamNumber)]);
        });

    /// <summary>
    /// The clearance numbers are the ones that members carry in this class: 1 for ordinary members,
    /// 2 for the first team mate and 3 for the player as master.
    /// </summary>
    private static void SetLimits() =>
        TeamHelper.SetLimits(
            new()
            {
                team_max_members = 30,
                team_clearance_regular = 1,
                team_clearance_submaster = 2,
                team_clearance_master = 3,
            }
        );

    /// <summary>
    /// Sets a current mission and the one after it. The second starts at now + 250,000, exactly
    /// when the first ends, so there is neither a gap nor an overlap.
    /// </summary>
    private static void SetMissions(long now)
    {
        // The current mission takes its type and tier group from the table, so row 1 must exist.
        // Its id 1 is also the missionSeasonId of the members and the seasonId in Join, which ties
        // their contributions to it.
        TeamMissionProperty task = DB.Instance.FindTeamMissionProperty(1)!;
        MainSystem.userData.SetTeamMissionSchedule([
            new()
            {
                id = 1,
                teamMissionId = 1,
                missionType = (int)task.MISSION_TYPE,
                teamMissionTierTableGroupId = task.TEAM_MISSION_TIER_TABLE_GROUP_ID,
                startTimestamp = (int)now - 300_000,
                endTimestamp = (int)now + 250_000,
            },
            new()
            {
                id = 2,
                teamMissionId = 2,
                missionType = 2,
                teamMissionTierTableGroupId = 2,
                startTimestamp = (int)now + 250_000,
                endTimestamp = (int)now + 850_000,
            },
        ]);
    }

    /// <summary>
    /// Makes the player master of a team and fills what the team windows read. Later steps use
    /// earlier ones: the chat takes the team's tag, and the pass of a team mate takes the season id
    /// that the player has after the schedule is set.
    /// </summary>
    private static void Join()
    {
        SetLimits();
        UserData player = MainSystem.userData;
        // Equips the emoticons that the player owns, numbered from 1 in the order of the list.
        player.SetEquipedEmoticon([
            .. player
                .emoticons.Where(static face => face.state != (int)EmoticonDataState.NotOwn)
                .Select(static (face, i) => new Emoticon { emoticonId = face.emoticonId, index = i + 1 }),
        ]);
        long now = KServerTime.GetTime();
        // The number of times that the player can give cards to his team refills with time. The last refill was ten minutes ago. Only this
        // difference counts, so `ServerTime` needn't be the real time.
        const int ServerTime = 1600;
        player.Parse_ResponseChargedItem(
            [
                new()
                {
                    chargerId = UserData.CardDonationId,
                    chargeTimestamp = ServerTime - 600,
                    count = 7,
                },
            ],
            ServerTime,
            withReturn: false
        );
        SetMissions(now);
        TeamHelper.UpdateTeamMissionData(
            new()
            {
                seasonId = 1,
                white = 240,
                blue = 190,
                black = 130,
                red = 170,
                green = 90,
            }
        );
        // Team number 1 serves as a base and gets its own name and tag. The tag is changed before
        // the chat is built, because the entries carry it.
        Team team = TeamNumber(1);
        team.name = "Saucer Society";
        team.tag = "9";
        team.isPublic = true;
        // The player goes to the front, which moves every team mate up by one: the member with
        // Names[k] is now at index k + 1. Grade, MemberMenu and the pass below count on this.
        team.members.Insert(
            0,
            new TeamMember
            {
                uid = MainSystem.userId,
                nick = player.nick,
                clearance = 3,
                seasonRank = 3,
                iconId = 1,
                point = 234,
                lastHrId = 1101,
                missionSeasonId = 1,
                contributionPoint = 127,
                joinTimestamp = (int)now - 900_000,
                lastLoginTimestamp = (int)now,
            }
        );
        player.UpdateTeam(team);
        // The pass started 100,000 seconds ago and is still running. After it is set, members[3],
        // Button Harrow, gets its season id and a purchase 3000 seconds ago, later than the notice
        // of his joining at 8000. ChatGift needs this purchase.
        player.SetLumenPassSchedule([
            new LumenPassSchedule
            {
                id = 1,
                rewardGroupId = 1,
                startTimestamp = now - 100_000,
                endTimestamp = now + 1_000_000,
                teamBonusItemId = UserData.PassPointItemId,
                teamBonusItemCount = 50,
            },
        ]);
        (team.members[3].buyPassSeasonId, team.members[3].buyPassTimestamp) = (player.lumenPassSeasonId, (int)now - 3000);
        TeamChatManager chat = TeamChatManager.Instance;
        // Old entries are removed first, so opening several demos in a row does not pile up the
        // same chat.
        chat.Clear(true);
        foreach (TEAMCHAT entry in ChatEntries(team.tag, now))
            chat.AddTeamChat(entry, true);
        // The uids and cards match the card requests at the end of ChatEntries. Change them in
        // both places, or an entry in the chat has no request behind it.
        player.Parse_ResponseCardExchange([
            CardRequest(Mate, 2304, 5000),
            CardRequest(Mate + 1, 2105, 4000),
            CardRequest(Mate + 2, 2101, 3000),
        ]);
    }

    /// <summary>
    /// Yields the chat from the oldest entry to the newest, and Join adds them in that order. The
    /// kinds are mixed on purpose: texts, notices, an emoticon, the player's own words, a friendly
    /// match, a replay and card requests.
    /// </summary>
    private static IEnumerable<TEAMCHAT> ChatEntries(string tag, long now)
    {
        // This entry is 90,000 seconds old, more than a day, while the others are less than three
        // hours old, so the chat spans two days.
        yield return Said(0, now - 90_000, "Who has a spare Moth Widow? I trade two Dew Mills.");
        yield return TEAMCHAT.CreateChatNoticeMsg(
            Mate + 2,
            tag,
            nick: "",
            StringTable.GetFormat("TEAM_MSG_CHAT_NOTICE_JOIN", Names[2]),
            now - 8000,
            now
        );
        // An entry with an emoticon has an empty text; the emoticon is set after creation and
        // before the entry is handed out.
        TEAMCHAT face = Said(2, now - 7900, "");
        face.SetEmoticonId(1);
        yield return face;
        yield return new(MainSystem.userId, tag, "", "Welcome! The kettle is on.", now - 7800, now, isNotice: false);
        // An entry with `isObserverEnd` looks like a notice, and tells that a friendly match has ended. Here any text will do.
        yield return new(Mate, tag, "", StringTable.GetFormat("TEAM_MSG_CHAT_NOTICE_LEAVE", Names[6]), now - 2000, now, isNotice: false)
        {
            isObserverEnd = true,
        };
        yield return Said(1, now - 1500, "Hm.");
        yield return new(TeamChatFilter.FriendlyMatch, Mate + 1, tag, now - 900, readUntil: 0)
        {
            Name = Names[1],
            rankId = 6,
            iconId = 4,
            hrId = 1401,
            hrSkinId = DB.Instance.GetDefaultHrSkinId(1401),
            hrMasteryPoint = 50,
        };
        yield return new(TeamChatFilter.Replay, Mate, tag, now - 800, readUntil: 0) { replaySn = 5, expireTimeStamp = now + 50_000 };
        (int Card, int Copies)[] requests = [(2304, 5), (2105, 5), (2101, 20)];
        // The times are now - 700, - 699 and - 698, so the three requests keep their order and
        // none has the same time as another.
        for (int i = 0; i < requests.Length; i++)
            yield return new(TeamChatFilter.CardExchange, Mate + i, tag, now - 700 + i, readUntil: 0)
            {
                Name = Names[i],
                iconId = 3 + i,
                rankId = 2 + i,
                cardId = requests[i].Card,
                exchangeAmount = requests[i].Copies,
            };

        // Icon and rank follow the same formulas as in TeamNumber, 3 + who and 2 + who, so a
        // speaker looks the same here as in the list of members.
        TEAMCHAT Said(int who, long time, string text) =>
            new(Mate + who, tag, Names[who], text, time, now, false) { iconId = 3 + who, rankId = 2 + who };
    }

    /// <summary>
    /// A request lasts three days from its start, whatever its age. With an age of 90,000 seconds,
    /// as in CardSwap, it began 25 hours ago and has 259,200 - 90,000 = 169,200 seconds left, which
    /// is 47 hours.
    /// </summary>
    private static CardExchange CardRequest(long uid, int card, int age) =>
        new()
        {
            uid = uid,
            receiveCardId = card,
            state = CardExchangeState.PROCEED_EXCHANGE,
            startTimestamp = (int)KServerTime.GetTime() - age,
            expireTimestamp = (int)KServerTime.GetTime() + (3 * 86400) - age,
        };

    /// <summary>
    /// Eight offers in slots 1 to 8. The count falls from 12 to 5, except for the third card, which
    /// has 0 so that this state is shown too.
    /// </summary>
    private static IEnumerable<TeamCardShopCard> ShopCards() =>
        new[] { 2101, 2402, 2503, 2107, 2205, 2406, 2208, 2307 }.Select(
            static (card, i) =>
                new TeamCardShopCard
                {
                    id = card,
                    slotNo = i + 1,
                    count = i == 2 ? 0 : 12 - i,
                }
        );

    /// <summary>
    /// Builds a team from its number, with a new list of members each time, so Join can insert the
    /// player without touching other teams. Names and countries repeat after five: number 5 is
    /// Night Kilns again, but with id 25. Numbers 0, 3 and 6 are closed. The formulas for members
    /// fit seven names: the last has a contribution of 340 - 300 = 40, and an eighth would get -10.
    /// </summary>
    private static Team TeamNumber(int i) =>
        new()
        {
            id = 20 + i,
            tag = $"{20 + i}",
            name = ((string[])["Night Kilns", "Inkwell Nine", "Moss & Sons", "Die Blechbläser", "Вторая чашка"])[i % 5],
            sticker = 1 + i,
            country = ((string[])["DE", "AT", "CH", "DE", "KZ"])[i % 5],
            isPublic = i % 3 != 0,
            rankLimit = i % 3,
            notice = "Kettle at eight. Bring your own cup, no glue on the saucers, and tell us by Sunday who can not come.",
            seasonTeamPoint = 4812 + (100 * i),
            memberCount = Names.Length,
            members =
            [
                .. Names.Select(
                    static (name, member) =>
                        new TeamMember
                        {
                            uid = Mate + member,
                            nick = name,
                            clearance = member == 0 ? 2 : 1,
                            seasonRank = 2 + member,
                            iconId = 3 + member,
                            point = 612 - (70 * member),
                            lastHrId = 1101 + (100 * (member % 5)),
                            lastHrMasteryPoint = 30 * member,
                            missionSeasonId = 1,
                            contributionPoint = 340 - (50 * member),
                            lastLoginTimestamp = (int)KServerTime.GetTime() - (4000 * (member + 1)),
                        }
                ),
            ],
        };
}
