/*
 * Checks what a login reply, and a reward reply after it, do to the player's data. The replies are
 * built in the tests and applied directly, so no server takes part. A test that doesn't log in by
 * itself looks at the player as the set-up left him, with user id 7. Flags and card tables outlive
 * a test, so whoever changes them restores them in a `finally` block.
 */
using System.Diagnostics;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using Xunit.Abstractions;
using Card = K.HTTP.Card;

namespace RuneClash.Tests.Player;

public sealed class LoginTests(ITestOutputHelper output) : PlayerTest
{
    private const int ManyCards = 1000;
    /// <summary>
    /// The clean-up removes the ids 500000 to 500999 from the card table, so none of them may
    /// belong to a real card.
    /// </summary>
    private const int FirstExtraCard = 500_000;

    [Fact]
    public void A_login_sets_all_data_of_the_player()
    {
        Assert.Equal(("Ottoline", 7L, "0123456789abcdef", true), (Player.nick, Player.userId, Player.sid, Player.IsLoaded));
        Assert.Equal(16, MainSystem.EncryptionPassword!.Length);
        Assert.Equal([0, 1, 2], Player.decks!.Select(static deck => deck.deckNo));
        // the board's colour is that of the Herald, whatever was stored
        Assert.All(
            Player.decks!,
            static deck => Assert.Equal((enumCardColor.WHITE, 7, 2), (deck.mapColor, deck.slots!.Length, deck.slots[0].level))
        );
        // The states are compared in order: the first card is owned, the second can be unlocked,
        // the third is locked.
        Assert.Equal(
            [(int)CardDataState.Own, (int)CardDataState.Unlock, (int)CardDataState.Lock],
            new[] { Owned, Open, Locked }.Select(Player.GetCardState)
        );
        Assert.Equal(["Bo", "Ada"], Player.friendTable.Values.Select(static friend => friend.nick));
        Assert.True(Player.IsHaveEmoticon(2) && Player.IsEquipedEmoticon(1) && Player.GetPlayerIconById(1) is { state: 2 });
        Assert.False(Player.gameRoom.IsExistRoom);
        Assert.Equal(-1, Player.gold_Bef);
    }

    /// <summary>A tutorial can give a reward before the lobby has opened for the first time.</summary>
    [Fact]
    public void A_reward_right_after_the_login_keeps_the_selected_emoticons_and_picture()
    {
        // The flag is static and would still be set in later tests without the `finally` block.
        GameConfigForGantry.isFristLoginMainUI = true;
        try
        {
            // The reply lists only the new emoticon 6 and no pictures. Emoticon 2 must survive, so
            // the lists have to be merged into what the player has and must not replace it.
            new TutorialSaveResponse { emoticons = [new K.HTTP.Emoticon { emoticonId = 6 }], icons = [] }.process("");
        }
        finally
        {
            GameConfigForGantry.isFristLoginMainUI = false;
        }
        Assert.True(Player.IsEquipedEmoticon(1) && Player.IsHaveEmoticon(2) && Player.IsHaveEmoticon(6));
        Assert.Equal((2, 1), (Player.GetPlayerIconById(1)!.state, Player.GetPlayerIconById(2)!.state));
    }

    /// <summary>
    /// The third text starts with the session id that is already set, so there only the user id, 7
    /// or 9, can reveal a change.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("short")]
    [InlineData("0123456789abcdef#no base64#")]
    public void A_login_without_a_session_changes_nothing(string? sid)
    {
        Assert.False(Player.SetUserData(Now, new User { uid = 9, nick = "Nobody" }, sid));
        Assert.Equal((7L, "0123456789abcdef"), (Player.userId, Player.sid));
    }

    [Fact]
    public void A_login_finds_a_running_battle_and_the_next_one_begins_at_its_start()
    {
        LoginResponse reply = Reply();
        reply.temp = new Temp
        {
            pvpResumeGame = true,
            gameId = 55,
            gameKey = "key",
            modeId = 101,
            pvpServerId = 3,
        };
        Login(Player, reply);
        Assert.Equal((true, 55L, 3), (Player.gameRoom.isReconnect, Player.gameRoom.gameId, Player.gameRoom.pvpServerId));

        // Stands for 90 seconds played in the old battle. Without this value, the check for 0
        // below could pass even if nothing was reset.
        Player.gameRoom.nowPlayTimeMs = 90_000;
        Player.SetGameRoomInfo(
            new K.MatchPackets.MatchMade
            {
                gameId = 56,
                gameKey = "next",
                modeId = GAME_TYPE.pvp,
            }
        );
        Assert.Equal((false, 0L), (Player.gameRoom.isReconnect, Player.gameRoom.nowPlayTimeMs));
    }

    [Fact]
    public void A_login_with_much_data_takes_less_than_a_frame()
    {
        LoginResponse reply = Reply();
        int[] ids = [.. Enumerable.Range(FirstExtraCard, ManyCards)];
        reply.cards =
        [
            .. ids.Select(static id => new Card
            {
                cardBaseId = id,
                level = 3,
                count = 7,
            }),
        ];
        reply.items = [.. reply.items!, .. Enumerable.Range(1, ManyCards).Select(static id => new Item { itemId = id, count = id })];
        // Deck 0 gets the cards 500000 to 500006 and deck 19 gets 500019 to 500025, so
        // neighbouring decks share six cards.
        reply.decks =
        [
            .. Enumerable
                .Range(0, 20)
                .Select(no => new SimpleDeck
                {
                    deckNo = no,
                    hrId = Herald,
                    slots = [.. ids.Skip(no).Take(7).Select(static id => new SimpleDeckSlot(id))],
                }),
        ];
        // The points are all different and not in order: friend 100 has 700, friend 108 has 996
        // and friend 109 has 33.
        reply.friends = [.. Enumerable.Range(100, 500).Select(static uid => new Friend { uid = uid, point = uid * 37 % 1000 })];
        foreach (int id in ids)
            DB.Instance.cardTable.Add(
                id,
                new CardProperty
                {
                    CARD_ID = id,
                    CARD_BASE_ID = id,
                    USEABLE = 1,
                    CARD_TYPE = enumCardType.CREATURE,
                    CARD_COLOR = enumCardColor.WHITE,
                }
            );
        try
        {
            List<double> times = [];
            // Each round applies the same reply to the same player. The counts checked afterwards,
            // 500 friends and 20 decks, therefore also show that repeated logins don't pile up
            // data.
            for (int i = 0; i < 30; i++)
            {
                long start = Stopwatch.GetTimestamp();
                Login(Player, reply);
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            // After sorting, index 0 is the fastest login and index 15 the median. A few slow
            // rounds, such as the first with its just-in-time compilation, don't affect the
            // result.
            times.Sort();
            output.WriteLine($"{times[times.Count / 2]:0.0} ms, at best {times[0]:0.0} ms");
            Assert.Equal((3, 500, 20), (Player.GetCardLevel(FirstExtraCard + 999), Player.friendTable.Count, Player.decks!.Length));
            Assert.InRange(times[times.Count / 2], 0, 10);
        }
        finally
        {
            Array.ForEach(ids, static id => DB.Instance.cardTable.Remove(id));
        }
    }
}
