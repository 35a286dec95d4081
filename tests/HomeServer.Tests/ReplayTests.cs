using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>In each frame, a replay must be in the same state as the battle that was recorded.</summary>
public sealed class ReplayTests : ServerTest
{
    /// <summary>Battles run this many times as fast, so that they take seconds instead of minutes.</summary>
    private const int Haste = 20;

    /// <summary>The emoticon that one of the players sends with each card.</summary>
    private const int Word = 3;

    /// <summary>An emoticon of the shop. A modified client sends it, although its player hasn't bought it.</summary>
    private const int StolenWord = 25;

    protected override Func<long> BattleClock => static () => Environment.TickCount64 * Haste;

    [Theory]
    [InlineData(int.MaxValue)]
    [InlineData(40_000)]
    public async Task Two_players_can_watch_their_replay_even_if_one_had_to_reconnect(int leaveAt)
    {
        using ScriptedClient one = new(ServerDoor.To(Server), "one") { Word = Word };
        using ScriptedClient other = new(ServerDoor.To(Server), "other") { Word = StolenWord };
        one.SignIn();
        other.SignIn();
        await Task.WhenAll(one.Fight(), other.Fight(leaveAt));

        ReplayHeader header = one.Ask<PvpEndResponse>(new PvpEndRequest()).replayHeader!;
        ReplayDownload recorded = Compare(one, header.gameId);
        Assert.All(recorded.emoticonQueue!, said => Assert.Equal((one.Uid, Word), (said.userid, said.emoticonId)));
        int[] frames = [.. recorded.emoticonQueue!.Select(static said => said.eventFrame)];
        // on a busy computer, the last emoticons may reach the server when the battle is already over
        int[] inBattle = Array.FindAll(frames, frame => frame <= one.Hashes.Count);
        Assert.True(inBattle.Length > 5 && inBattle[0] > 0, $"Said at {string.Join(' ', frames)} in a battle of {one.Hashes.Count} frames");
        Assert.Equal(frames.Order(), frames);
    }

    [Fact]
    public async Task A_battle_against_an_AI_player_has_a_replay()
    {
        // let each possible opponent send emoticons
        Array.ForEach(ServerTables.Rewards.Guests, static guest => guest.EMOTICON_CHANCE = 100);
        using ScriptedClient player = SignIn("alone");
        await player.Fight();

        ReplayDownload recorded = Compare(player, player.Ask<AIEndResponse>(new AIEndRequest()).replayHeader!.gameId);
        EmoticonPacket greeting = recorded.emoticonQueue![0];
        Assert.Equal(
            (EmoticonAIUseType.Start, true),
            (DB.Instance.FindEmoticonProperty(greeting.emoticonId)!.USE_TYPE, greeting.userid != player.Uid)
        );
    }

    /// <summary>The drafted Herald wears a skin that the player has for him, even if the player doesn't own the Herald.</summary>
    [Fact]
    public async Task The_replay_of_a_drafted_battle_contains_the_draft()
    {
        using ScriptedClient player = SignIn("drafter");
        Account account = Server.Api.Accounts.Find("drafter")!;
        // For each Herald, the player gets the skin whose id is one higher than the Herald's. The Heralds that he owns wear it.
        account.skins =
        [
            .. DB
                .Instance.FindAllHRBaseCardList()
                .Select(static herald => new Skin
                {
                    skinId = herald.CARD_ID + 1,
                    canEquipCardBaseId = herald.CARD_ID,
                    state = 1,
                }),
        ];
        foreach (K.HTTP.Card card in account.cards.Where(static card => card.skinId > 0))
            card.skinId++;
        ModeInfo season = player
            .Ask<ModeListResponse>(new ModeListRequest())
            .modeList!.First(season => season.eventId == (int)GAME_TYPE.Arena_draft && season.close > Server.Api.Now);
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(season.seasonId, 0, 0))._error);
        await player.Fight(mode: GAME_TYPE.Arena_draft);

        ReplayDownload recorded = Compare(player, player.Ask<GameModeEndResponse>(new GameModeEndRequest()).replayHeader!.gameId);
        foreach (PlayerList.Player seat in recorded.players!)
        {
            DraftSelectCardInfo[] taken = [.. Taken(seat.uid)];
            DraftSelectCardInfo[] given = [.. Taken(recorded.players.First(other => other != seat).uid)];
            Assert.Equal(
                seat.deck!.cards.Select(static card => card.cardBaseId),
                taken.Select(static set => set.myCardId).Concat(given.Select(static set => set.opponentCardId))
            );
        }

        K.NetworkPackets.Card leader = recorded.players.First(seat => seat.uid == player.Uid).deck!.hr!;
        Assert.Equal(leader.cardBaseId + 1, leader.skinId);

        // The pairs of cards that a player chose. Each choice is an index in the last list that he was offered before.
        IEnumerable<DraftSelectCardInfo> Taken(long uid)
        {
            K.HTTP.ReplayDraftQueue[] own = [.. recorded.draftQueue!.Where(step => step.uid == uid)];
            return own.Where(static step => step._cmdno == (int)CmdNo.draftCardChoice)
                .Select(choice =>
                    own.Last(step =>
                        step._cmdno == (int)CmdNo.draftCardList && Array.IndexOf(own, step) < Array.IndexOf(own, choice)
                    ).cardList![choice.index]
                );
        }
    }

    private static ReplayDownload Compare(ScriptedClient player, long gameId)
    {
        ReplayDownload recorded = player.Ask<ReplayDownloadResponse>(new ReplayDownloadRequest(gameId)).replay!;
        using HeadlessMatch again = new(
            new HeadlessMatchSetup
            {
                Players = recorded.players!,
                Seed = recorded.randomseed,
                Mode = recorded.gameRule,
                Commands = recorded.inputQueue,
                PlayMode = enumPlayMode.Replay,
            }
        );
        List<MatchValue> values = [];
        List<ulong> hashes = [];
        while (!again.IsOver)
        {
            again.Step();
            MatchState.Read(again.Main, values);
            hashes.Add(MatchState.Hash(values));
        }
        Assert.Equal(player.Hashes, hashes);
        Assert.Equal(player.Seen, again.Result);
        return recorded;
    }
}
