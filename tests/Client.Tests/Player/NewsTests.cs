/*
 * Checks what a signed-in player is told: marks of new cards and quests, announcements, planned
 * reminders, and the state of the boxes for wins. The base constructor signs in the shared
 * `Player` first, and only then does the constructor here switch `VelmoraSDK.PlayerId` to a fresh
 * id. The stored mark of a seen card has that id in its key, so a fresh id finds no card seen. The
 * tests then feed more replies into `Player`, or sign in again, and read the marks. The former id
 * is put back when a test ends.
 */
using K.HTTP;
using K.Utils;
using Orvick;
using RuneClash.Net;
using Card = K.HTTP.Card;

namespace RuneClash.Tests.Player;

/// <summary>Marks of new things, announcements, reminders, and the boxes that players get for wins.</summary>
public sealed class NewsTests : PlayerTest, IDisposable
{
    /// <summary>
    /// Field initialisers run before the base constructor, so this holds the id from before the
    /// sign-in and before the switch below.
    /// </summary>
    private readonly string player = VelmoraSDK.PlayerId;

    // a new player, who has seen nothing yet
    public NewsTests() => VelmoraSDK.PlayerId = Guid.NewGuid().ToString("N");

    /// <summary>
    /// The test runner disposes through the interface and so arrives here. The plain call inside
    /// reaches the inherited `Dispose`, because an explicit implementation cannot be called by its
    /// simple name.
    /// </summary>
    void IDisposable.Dispose()
    {
        VelmoraSDK.PlayerId = player;
        Dispose();
    }

    [Fact]
    public void A_card_is_new_until_it_was_seen_but_the_first_ones_never_are()
    {
        // These are true although the base constructor has already signed in, because nothing is
        // stored as seen under the fresh id.
        Assert.True(Player.isNewCardOwn && Player.isNewOwnEmoticon && Player.isNewOwnPlayerIcon && Player.isNewFriend);
        // Takes what the player owns now as the starting point. `isNewFriend` is read only before
        // this call, so the test does not say what becomes of it.
        Player.Badge_FirstSetting();
        Assert.False(
            Player.isNewCardOwn || Player.isNewOwnHr || Player.isNewOwnSkin || Player.isNewOwnEmoticon || Player.isNewOwnPlayerIcon
        );

        // `Open` is not among the cards of `Reply`, so this is the first card won after the
        // starting point.
        Player.Parse_ResponseCard(new Card { cardBaseId = Open, level = 1 });
        // Must come after the card has arrived and before it is seen: the cache keeps the state of
        // this moment, in which the card is unseen.
        Player.SetCacheAllOwnCardSeen();
        Assert.True(Player.isNewCardOwn);
        Player.SetOwnCardSeen(Open, true);
        // The card counts as seen now. An open list still marks it as new, because `GetCacheOwnCardSeen` stays false.
        Assert.False(Player.isNewCardOwn || Player.GetCacheOwnCardSeen(Open));
        // The key joins the player's id and the card's id. Another format would make the marks
        // that are already stored unreadable.
        Assert.True(Prefs.GetBool($"SEEN_NEW_CARD_{VelmoraSDK.PlayerId}_{Open}", false));

        // The player does not own this card, so the call must leave no mark. Otherwise the card
        // would not be new when it is won later.
        Player.SetOwnCardSeen(Locked, true);
        Assert.False(UserData.GetOwnCardSeen(Locked));
    }

    [Fact]
    public void Nothing_is_marked_as_new_after_a_sign_in_on_another_machine()
    {
        // The fresh id has no stored marks, just like a machine on which this player has never
        // played.
        Assert.True(Player.isNewCardOwn);
        Login(Player, Reply());
        Assert.False(Player.isNewCardOwn || Player.isNewOwnEmoticon || Player.isNewOwnPlayerIcon);
    }

    [Fact]
    public void Progress_of_a_quest_is_announced_and_the_next_quest_is_new()
    {
        List<(int, int)> toasts = [];
        // Called with the gain first and the slot second, in the order of the pairs that are
        // compared below.
        Player.News.Quest += Hear;
        Player.Parse_ResponseQuest(
            [
                new Quest
                {
                    // The sign-in left this quest at 2, so a count of 3 is a gain of 1 and gives
                    // the pair (1, 3).
                    slotNo = 3,
                    id = 1,
                    count = 3,
                    timestamp = Now,
                },
            ],
            Now,
            initial: false
        );
        // Clears the mark, so that the next reply can show whether the same quest would set it
        // again.
        Player.SetQuestNewOff(3);
        Player.Parse_ResponseQuest(
            [
                new Quest
                {
                    // The same quest with the same count: it brings no announcement and does not
                    // become new again.
                    slotNo = 3,
                    id = 1,
                    count = 3,
                    timestamp = Now,
                },
            ],
            Now,
            initial: false
        );
        Assert.False(Player.GetQuestItem(3)!.isNew);
        Player.Parse_ResponseQuest(
            [
                new Quest
                {
                    // Slot 3 gets a different quest, which is new but not announced. Slot 4 was
                    // empty, so its count of 2 is a gain from zero and gives the pair (2, 4).
                    slotNo = 3,
                    id = 4,
                    count = 2,
                    timestamp = Now,
                },
                new Quest
                {
                    slotNo = 4,
                    id = 5,
                    count = 2,
                },
            ],
            Now,
            initial: false
        );
        // Detached before the last assertions, so that their failure does not leave the handler on
        // the shared player.
        Player.News.Quest -= Hear;

        Assert.True(Player.GetQuestItem(3)!.isNew);
        Assert.Equal([(1, 3), (2, 4)], toasts);

        void Hear(int gain, int slot) => toasts.Add((gain, slot));
    }

    /// <summary>The quest may have come overnight, or while another player used this computer.</summary>
    [Fact]
    public void A_quest_is_new_after_a_start_unless_it_was_seen_before()
    {
        // The quest in slot 3 has the id 1 here, so it is quest 1 that is recorded as seen.
        Player.SetQuestNewOff(3);
        Assert.Equal((false, true), (IsNewAtNextStart(1), IsNewAtNextStart(4)));

        // Signs in with a new `UserData`, which remembers nothing itself. What it knows about seen
        // quests must therefore come from outside the object.
        static bool IsNewAtNextStart(int id)
        {
            LoginResponse reply = Reply();
            reply.quests![0].id = id;
            UserData next = new();
            Login(next, reply);
            return next.GetQuestItem(3)!.isNew;
        }
    }

    [Fact]
    public void News_for_one_player_are_not_shown_to_another_one_on_the_same_machine()
    {
        const long Own = 55;
        const long Others = 56;
        string own = VelmoraSDK.PlayerId;
        MainSystem.Welcome(own);
        // Opens a battle and does not close it, so it is still recorded as running when the other
        // player signs in.
        Fight(Own);
        // as if the game had ended without saving
        Gantry.Store.Reload();
        // Records the current season as seen by the first player. The other player must still find
        // it new.
        UserData.lumenPassCurSeasonId = Player.lumenPassSeasonId;
        FriendlyMatchManager.Instance.RecvData(new FriendlyMatchInfo(ChatMsgCommander.Cmd.friendlyMatch_public, "Cy", 30));

        SignIn(8, "another");
        Assert.True(Player.isNewLumenPassSeason);
        Assert.Empty(FriendlyMatchManager.Instance.GetAllMatchInfo());
        // The other player's battle is opened and closed properly. This must not erase the open
        // battle of the first player.
        Fight(Others);
        UserData.CloseBattle();

        SignIn(7, own);
        Assert.False(Player.isNewLumenPassSeason);
        Player.UpdateReplayHeader(
            new ReplayHeader
            {
                sn = 9,
                gameId = Own,
                owner = 7,
                players = [],
                createTimestamp = (int)Now,
            }
        );
        // The replay has the game id 55 of the battle that was left open, so it is handed out as
        // the missed one.
        Assert.Equal(9, Player.TakeMissedBattle()?.sn);

        static void Fight(long gameId)
        {
            Player.gameRoom.gameId = gameId;
            Player.OpenBattle();
        }

        // The id must change before the other calls, because they are meant to run for the player
        // who is signing in.
        static void SignIn(long uid, string id)
        {
            VelmoraSDK.PlayerId = id;
            MainSystem.Welcome(id);
            LoginResponse reply = Reply();
            reply.user!.uid = uid;
            Player.OnRestart();
            Player.PreProcessLogin();
            Login(Player, reply);
        }
    }

    [Fact]
    public void A_new_rank_is_announced_in_the_lobby_and_a_review_is_requested_once()
    {
        // The review state is static and the notice flags belong to the shared player, so both are
        // cleared before the reply is read.
        UserData.ReviewState_ = UserData.ReviewState.None;
        Player.SetRankChangeNoticeFlag(UserData.RankChangeNoticeMask.None);
        Player.Parse_ResponsePvpInfo(
            new PvpInfo
            {
                topRank = 3,
                seasonRank = 3,
                seasonTopRank = 3,
                totalWinCount = 3,
            }
        );
        // The sign-in had a best rank of 2, so 3 is a first rise.
        Assert.True(Player.GetSeasonRankUp() && Player.GetRankChangeNoticeFlag(UserData.RankChangeNoticeMask.Rank_FirstUp));
        Assert.Equal(UserData.ReviewState.Set_WinCount, UserData.ReviewState_);

        // With both requests already shown, a fourth win must leave the state as it is.
        UserData.ReviewState_ = UserData.ReviewState.Shown_WinCount | UserData.ReviewState.Shown_Rankup;
        Player.Parse_ResponsePvpInfo(new PvpInfo { topRank = 3, totalWinCount = 4 });
        Assert.Equal(UserData.ReviewState.Shown_WinCount | UserData.ReviewState.Shown_Rankup, UserData.ReviewState_);

        // The sign-in gave 7 slots. The eighth, at index 7, is added to each deck as card 0 with
        // level 1.
        Player.Parse_ResponseUser(new User { deckSlots = 8 });
        Assert.True(Player.GetRankChangeNoticeFlag(UserData.RankChangeNoticeMask.Deck_CountUp));
        Assert.All(
            Player.decks!,
            static deck => Assert.Equal((8, 0, 1), (deck.slots!.Length, deck.slots[7].cardBaseId, deck.slots[7].level))
        );
    }

    [Fact]
    public void Reminders_are_planned_when_the_game_is_minimised_and_removed_afterwards()
    {
        using HomeRun home = new();
        LocalPush.Initialize();
        Steps(2);
        // The pass must be set before the pause, because the reminders are planned at the pause.
        Player.SetLumenPass(new LumenPass { joinSeasonId = 1, buyPassSeasonId = 1 }, 0, 0, Now);
        MainSystem.LocalPush.OnPushEvent(LocalPush.Event.FirstTutorialCleard);
        MainSystem.LocalPush.OnApplicationPaused(true);
        // The ranked season ends in 500 seconds, and the season of the pass in 100,000. The reminder `hour3` comes 24 hours before the end
        // of the pass season.
        Assert.Equal(
            (500, 100_000 - 24 * 3600),
            (Left(LocalPush.PushIds.RankingSeasonStart), Left(LocalPush.PushIds.LumenpassSeasonExpireAlert_hour3))
        );

        MainSystem.LocalPush.OnApplicationPaused(false);
        // the two reminders for new players, 106 and 107, stay
        Assert.Equal([106, 107], Enumerable.Range(101, 11).Where(id => Planned((LocalPush.PushIds)id) != null));

        // Translates the id of the game into the id that the platform uses. The result is null if
        // nothing is planned under it.
        DateTime? Planned(LocalPush.PushIds id) =>
            home.Platform.Push.Planned.TryGetValue(
                VelmoraSDK.Instance.GetLocalPush((int)id)!.localPushId,
                out (DateTime At, string Text) planned
            )
                ? planned.At
                : null;

        // Throws if the reminder is not planned. Rounding absorbs the fraction of a second that
        // passes between planning and reading.
        int Left(LocalPush.PushIds id) => (int)double.Round((Planned(id)!.Value - DateTime.Now).TotalSeconds);
    }

    [Fact]
    public void Each_box_is_opened_full_or_being_filled()
    {
        Player.Parse_ResponseMatchReward([
            new MatchRewardData
            {
                // The sign-in gave these boxes the points 1, 3 and 5. The new list replaces them,
                // and only a repeated id within the list is ignored.
                id = 1,
                point = 3,
                boxGroupId = 1,
            },
            new MatchRewardData
            {
                id = 2,
                point = 7,
                boxGroupId = 2,
            },
            new MatchRewardData
            {
                id = 3,
                point = 12,
                boxGroupId = 3,
            },
            // ignored, because there is already a box with this id
            new MatchRewardData { id = 3, point = 20 },
        ]);
        // With 8 wins the boxes at 3 and 7 are full and the one at 12 is not. The 3 opens cover
        // the first box only, so the second one waits to be opened.
        Player.SetPvpInfo(new PvpInfo { rewardWins = 8, rewardOpens = 3 });

        Assert.Equal(
            [UserData.MatchRewardStatus.Get, UserData.MatchRewardStatus.Complete, UserData.MatchRewardStatus.Playing],
            new[] { 1, 2, 3 }.Select(Player.GetMatchRewardStatus)
        );
        // A gauge counts from the box before it: box 2 holds 7 - 3 = 4, and box 3 has 8 - 7 = 1 so
        // far.
        Assert.Equal(
            (2, 1, 4, 1),
            (
                Player.GetCurrentMatchRewardID(),
                Player.GetMatchRewardOpenCount(),
                Player.GetMatchRewardGauge(2, -1),
                Player.GetMatchRewardGauge(3, -1)
            )
        );
        // Zero means that no box is left. Exactly 7 wins fill box 2, so box 3 is the current one,
        // and 12 wins fill the last.
        Assert.Equal(
            (3, 0, 3, 0),
            (
                Player.GetMatchRewardNextID(2),
                Player.GetMatchRewardNextID(3),
                Player.GetCurrentMatchRewardIDByWins(7),
                Player.GetCurrentMatchRewardIDByWins(12)
            )
        );
    }
}
