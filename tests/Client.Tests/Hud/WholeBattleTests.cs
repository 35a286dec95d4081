using System.Diagnostics;
using Gantry;
using K.Logic;
using RuneClash.Battle;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Hud;

/// <summary>Plays from the first card to the result, and begins the next battle.</summary>
public sealed class WholeBattleTests(ITestOutputHelper output) : PlayedBattle
{
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(7)]
    public void A_battle_ends_with_a_result_and_the_next_one_can_be_played(int seed)
    {
        Begin(seed, speed: 4);
        PlayOn();

        double over = Clock.UnscaledNow;
        InGameEndUI_TowerDestory? end = null;
        StepUntil(() => (end = MainSystem.GUIMgr.Obj.All<InGameEndUI_TowerDestory>().FirstOrDefault()) != null);
        // before the result the game shows how the battle ended, which must not take long
        Assert.InRange(Clock.UnscaledNow - over, 1, 5);
        string word = end!.wordLabel!.text;
        string reason = end.reasonLabel!.text;
        output.WriteLine($"{word} {reason}");
        Assert.NotEmpty(reason);
        Assert.DoesNotContain("TXT_", word + reason, StringComparison.Ordinal);
        StepUntil(() => !end.IsProducing);
        StepUntil(() => ScoreOf(end.meUserInfo!) == Crowns(Player) && ScoreOf(end.otherUserInfo!) == Crowns(Match.UserManager_.TopUser!));

        Steps(60);
        Tap("again");
        StepUntil(static () => MainSystem.loadingScene!.IsLoading());
        Assert.Equal(1, MainSystem.loadingScene!.Obj_VersusLoading!.value);
        StepUntil(static () => Scene.IsPlayingGame && !Match.IsGameOver && Cards.Length == 4);
        Drag(Cards[0], OnField(0, -5));
        StepUntil(static () => Troops.Length > 0);
        Assert.Empty(MainSystem.GUIMgr.Obj.All<InGameEndUI_TowerDestory>());
        Assert.Empty(Complaints);
    }

    private static int ScoreOf(InGameEndUserInfo_TowerDestroy panel) =>
        int.Parse(panel.scoreLabel!.text, System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>
    /// The player's score on the result screen: the number of the opponent's towers that have fallen. The main tower counts as all three.
    /// </summary>
    private static int Crowns(GameUser user) => Match.UnitManager_.CheckNexusIsDestroy(user.EnemyTeam) ? 3 : user.MyTowerCurScore;

    /// <summary>
    /// Plays like a child: always the first card that can be paid, sometimes left and sometimes right, and the Herald and his skill as soon
    /// as possible.
    /// </summary>
    private static void PlayOn()
    {
        int withoutHerald = 0;
        for (int turn = 0; !Match.IsGameOver; turn++)
        {
            Assert.True(turn < 2000, "the battle does not end");
            GameCard? card =
                new GameCard?[] { Hand.heraldSkillCardUI, Hand.heraldCardUI }.FirstOrDefault(static card =>
                    card is { CardLock: false, Obj.Active: true }
                ) ?? Cards.FirstOrDefault(static card => card.isCanConsumeCost());
            if (card != null)
                Drag(card, OnField(turn % 2 == 0 ? 6 : -6, -3));
            Steps(10);
            // The hand must show the cards that the battle logic has dealt.
            Assert.All(
                Cards,
                static card =>
                    Assert.Contains(
                        Match.GetGameCardDataMgr(Player.UserId)!.handCardArray,
                        data => data?.slotUniqueId == card.inGameCardData!.slotUniqueId
                    )
            );
            // A player who has lost his Herald, but still has royalty points, must soon be able to summon him again.
            withoutHerald =
                Player is { HrUnit: null, IsSwitchedHRToNormalUnit: false, Royalty: > 0 } && !Hand.IsCanUseHrCard ? withoutHerald + 1 : 0;
            Assert.True(withoutHerald < 3, "his card does not come back");
        }
    }
}
