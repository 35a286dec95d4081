/*
 * Checks a player's mana gauge and tower percentage, and how players are set up when a match
 * starts: order, teams, deck and start royalty.
 */
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Battle;

public class PlayerTests
{
    [Fact]
    public void Mana_is_limited_by_the_open_part_of_the_gauge_even_if_some_is_reserved_for_a_card()
    {
        using TestBattle battle = new();
        GameUser user = battle.Blue;

        user.AddCost(100);
        Assert.Equal(10, user.CostGauge);
        user.AddGaugeLimitValueFromMax(3);
        Assert.Equal(7, user.CostGauge);
        // Taking 5 from a limit of 3 leaves 0 and not -2, so the maximum is 10. The gauge stays at
        // 7, because a higher limit gives no mana.
        user.SubtractGaugeLimitValueFromMax(5);
        Assert.Equal((10, 7), (user.CostGaugeMax, user.CostGauge));

        user.AddCost(3);
        user.SetPacketCostGauge(8);
        user.AddGaugeLimitValueFromMax(3);
        Assert.Equal(7, user.CostGauge);
        // A negative value is ignored and the reserve stays 8.
        user.SetPacketCostGauge(-1);
        Assert.Equal(8, user.PacketCostGauge);
    }

    /// <summary>
    /// 1 of 300 becomes 1 percent, while 0 stays 0. 30 and 60 of 100 give one more than the exact
    /// percentage, but 57 does not; the rows hold the calculation to this rounding.
    /// </summary>
    [Theory]
    [InlineData(300, 1, 1)]
    [InlineData(300, 0, 0)]
    [InlineData(100, 30, 31)]
    [InlineData(100, 57, 57)]
    [InlineData(100, 60, 61)]
    [InlineData(100, 100, 100)]
    public void The_percentage_of_the_towers_hit_points_is_rounded_up(int max, int left, int percent)
    {
        GameUser user = new() { hpMax = max, hpCur = left };
        Assert.Equal(percent, user.HpRatio);
    }

    [Fact]
    public void Players_are_ordered_and_paired_alike_on_every_client()
    {
        _ = TestContent.Host;
        GameMain match = new();
        PlayerList.Player[] players = BattlePlayers.Both();
        players[0].uid = 500;
        players[1].uid = 20;
        // Both players start in one team, with the larger id first. The setup has to sort by id
        // and hand out the teams itself: 20 becomes red and 500 blue.
        players[0].team = players[1].team = (int)enumTeam.Blue;
        players[0].deck!.cards = [new Card(2001, 2), new Card(), new Card(2002, 1)];
        match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Multi, 1, players, null, 500, GAME_TYPE.pvp);

        GameUserManager users = match.UserManager_;
        Assert.Equal((20, enumTeam.Red), (users.GetUserWithIndex(0)!.UserId, users.GetUserWithIndex(0)!.Team));
        Assert.Equal((500, enumTeam.Blue), (users.BottomUser!.UserId, users.BottomUser.Team));
        Assert.Same(users.GetUserWithIndex(0), users.TopUser);
        // The empty card between the other two does not enter the deck.
        Assert.Equal(2, users.BottomUser.Deck.UnitCardList.Count);
        // The setup uses two random numbers. A client that used a different count would read other
        // numbers from then on.
        Assert.Equal(2, match.RandomTable_.randomIndex);
    }

    [Fact]
    public void Start_royalty_follows_the_mode_of_this_match_not_of_the_last_one()
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both(), Mode = enumGameMode.SCORE });
        GameConfigData config = DB.Instance.ConfigData;
        int before = config.LIFE_ROYALTY_INITIAL;
        config.LIFE_ROYALTY_INITIAL = 4;
        try
        {
            match.Start(new HeadlessMatchSetup { Players = BattlePlayers.Both(), Mode = enumGameMode.LIFE });
        }
        finally
        {
            // `DB.Instance` is shared, so the value is put back for other tests. The user got its
            // royalty in `Start` and keeps 4.
            config.LIFE_ROYALTY_INITIAL = before;
        }

        GameUser user = match.Main.UserManager_.FindUser(TestBattle.BlueId)!;
        Assert.Equal((4, 4), (user.Royalty, user.PrevRoyalty));
    }
}
