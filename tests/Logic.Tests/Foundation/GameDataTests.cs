/*
 * Loads game tables and checks what the lookups of DB and its rows return. The tests put small CSV
 * texts into Host.Resources.Overrides under the path of a table, and must do so before
 * Host.LoadTables, which reads them; afterwards they query Data. Problems in the tables do not
 * throw but end up in Host.Log.Errors, where the tests look for them. The last two tests need no
 * tables and fill their row objects by hand.
 */
using System.Collections;
using System.Linq;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Foundation;

/// <summary>
/// DB.Instance is shared by the whole process, so tests that load tables of their own must not run
/// beside others that read them.
/// </summary>
[Collection(OwnTablesCollection.Name)]
public class GameDataTests : OwnTables
{
    private static DB Data => DB.Instance;

    [Fact]
    public void TheSampleLoadsStepByStepWithoutAComplaintAndAgainTheSame()
    {
        // Starts at 1 because the last MoveNext, which returns false, also resumes the loader. The
        // expected 39 are therefore 38 pauses and the final run to the end.
        int resumptions = 1;
        for (IEnumerator steps = Data.LoadDBAsync(); steps.MoveNext(); resumptions++) { }
        // Hash and card count are taken before the second load, which goes into the same DB. If
        // that load added to the old rows instead of replacing them, the numbers below would
        // differ.
        string hashes = Data.MakeLogHashData();
        int cards = Data.CardTable.Count;
        Host.LoadTables();

        Assert.Equal(39, resumptions);
        Assert.Empty(Host.Log.Errors);
        Assert.Equal(hashes, Data.MakeLogHashData());
        Assert.Equal(cards, Data.CardTable.Count);
        // Each field is the hash of a table and has 32 characters. Only the tables of card portraits and levels have no hash.
        string[] fields = hashes.Split(',');
        Assert.Equal([6, 21], fields.Index().Where(field => field.Item.Length != 32).Select(field => field.Index));
    }

    [Fact]
    public void UpgradesAreFoundByLevelAndExtraMana()
    {
        // Cards 4001 and 4002 both name 4009 as their kicker card, and 4003 gets no row in the
        // upgrade table, which causes the one expected error.
        Host.Resources.Overrides["logics/table/card.csv"] =
            "CARD_ID,CARD_BASE_ID,CARD_TYPE,CARD_COLOR,USEABLE,KICKER_CARD_ID\n"
            + "1001,1001,1,1,1,0\n4001,4001,2,1,1,4009\n4002,4002,2,1,1,4009\n4003,4003,2,1,1,0\n4009,4009,4,1,1,0\n";
        Host.Resources.Overrides["logics/table/upgrade.csv"] =
            "CARD_ID,UNIT_ID,LEVEL,X_MANA_COST,UNIT_ID2\n"
            + "4001,12001,1,0,0\n4001,12002,1,0,0\n4001,12003,1,3,0\n4001,12002,99,0,0\n4002,12001,1,0,0\n4009,12001,1,0,0\n";
        Host.LoadTables();

        CardProperty xMana = Data.FindCardProperty(4001)!;
        // The arguments are level and mana. With true, mana above MAX_MANA gets the row with the highest X_MANA_COST.
        Assert.Equal(12001, xMana.GetUpGradeProperty(1, 0, false)!.UNIT_ID);
        // There is no row for 2 mana, and the flag does not help, since 2 is not above MAX_MANA.
        // With 12 mana the flag decides between null and the row that costs 3.
        Assert.Null(xMana.GetUpGradeProperty(1, 2, true));
        Assert.Null(xMana.GetUpGradeProperty(1, 12, false));
        Assert.Equal(12003, xMana.GetUpGradeProperty(1, 12, true)!.UNIT_ID);
        // Card 4001 counts as an X mana card because one of its rows has a cost above 0. The one
        // row of 4002 costs 0.
        Assert.True(xMana.IsXMANA());
        Assert.False(Data.FindCardProperty(4002)!.IsXMANA());
        Assert.Equal((0, 3), (xMana.FindMinimumCost(1), xMana.FindMaximumCost(1)));
        // Of the two cards that name 4009, the later one in the table remains as its predecessor.
        Assert.Equal(4002, Data.FindCardProperty(4009)!.PREV_KICKER_CARD_ID);
        Assert.Equal(4001, Data.GetCardIdListWithUnitId(12003));

        // Each card needs a row in `upgrade.csv`, except Heralds and guardians, which have tables of their own.
        Assert.Equal("CARD(4003) is Not Exist UpgradeTable\n", Assert.Single(Host.Log.Errors, line => line.StartsWith("CARD")));
    }

    [Fact]
    public void PointsLeadToTheirRank()
    {
        // The ranks are deliberately listed out of order, 12 before 11, as the lookups and the
        // returned table must be sorted by points.
        Host.Resources.Overrides["logics/table/tier.csv"] = "ID,PLANE_TYPE\n1,1\n2,1\n";
        Host.Resources.Overrides["logics/table/tier_rank.csv"] =
            "ID,TIER_ID,INDEX,REQ_POINT\n12,1,2,100\n11,1,1,10\n21,2,3,200\n22,2,4,300\n";
        Host.LoadTables();

        // A rank holds from its own points on: 10 gives rank 11, while 9 lies below the lowest
        // rank and gives null. The next rank must need more points than the player has, so 200
        // leads to 22, and 999 has none.
        int?[] ranks = [.. new[] { 9, 10, 150, 200, 999 }.Select(points => Data.FindTierRankProperty_Point(points)?.ID)];
        int?[] next = [.. new[] { 9, 10, 150, 200, 999 }.Select(points => Data.FindNextTierRankProperty_Point(points)?.ID)];
        Assert.Equal([null, 11, 12, 21, 22], ranks);
        Assert.Equal([11, 12, 21, 22, null], next);
        Assert.Equal([11, 12, 21, 22], Data.GetTierRankTable().Select(rank => rank.ID));
        Assert.Equal(22, Data.GetMaxTierRankID());
        Assert.Equal(21, Data.FindTierRankProperty(21)!.ID);
    }

    [Fact]
    public void PlayersKeepTheirTitleUntilTheyReachTheNext()
    {
        Host.Resources.Overrides["logics/table/tier_rank.csv"] = "ID,TIER_ID,INDEX,REQ_POINT\n1,1,1,0\n2,1,2,100\n3,1,3,200\n4,1,4,300\n";
        Host.Resources.Overrides["logics/table/tier_title.csv"] = "UNLOCK_RANK_POINT,ID\n100,7\n300,8\n";
        Host.LoadTables();

        int?[] titles =
        [
            .. new[] { 99, 100, 250, 300 }.Select(points =>
                Data.FindTierTitleDataForDeco(points, Data.FindTierRankProperty_Point(points)!.ID)?.ID
            ),
        ];
        Assert.Equal([null, 7, 7, 8], titles);
        // The rank limits the title too: 300 points would be enough for title 8, but rank 3 begins
        // at 200, below the 300 that title 8 needs.
        Assert.Equal(7, Data.FindTierTitleDataForDeco(300, 3)!.ID);
    }

    [Theory]
    [InlineData(0, "1001: 4001 4003")]
    [InlineData(1, "1002: 4009")]
    public void ATutorialSetsTheDecksOfBothPlayers(int keepsOwnDeck, string expected)
    {
        // With MY_DECK_USABLE 0 the first player gets the deck of the table, in which the 0 in
        // MY_DECK_2 is left out; with 1 the player keeps card 4009 and 1002. The enemy's deck
        // comes from the table in both cases.
        Host.Resources.Overrides["logics/table/tutorial_config_data.csv"] =
            "ID,MY_DECK_USABLE,MY_HR,MY_DECK_1,MY_DECK_2,MY_DECK_9,ENEMY_HR,ENEMY_DECK_2,BASIC_TIME\n"
            + $"7,{keepsOwnDeck},1001,4001,0,4003,1003,4005,90\n";
        Host.LoadTables();
        // The first entry is the player and the second the enemy. The enemy starts without cards
        // of its own, so the deck must come from the tutorial.
        PlayerList.Player[] players =
        [
            new()
            {
                deck = new CardDeck { hr = new Card(1002, 3), cards = [new Card(4009, 3)] },
            },
            new(),
        ];

        TutorialConfigData tutorial = Data.FindTutorialConfigData(7)!;
        NetworkPlayerExtension.SetTutorialDeck(players, tutorial);

        Assert.Equal(
            [expected, "1003: 4005"],
            players.Select(player =>
                $"{player.deck!.hr!.cardBaseId}: {string.Join(' ', player.deck.cards.Select(card => card.cardBaseId))}"
            )
        );
        Assert.Equal(90, tutorial.GetBasicTime(enumGameMode.SCORE));
    }

    [Fact]
    public void FormationsAreMirroredForTheOtherTeam()
    {
        // Places are separated by hyphens. An x takes up no place in the list, and a suffix such
        // as :u2 sets the unit index, which is 0 without one.
        FormationProperty formation = new() { FORMATION_STR = "44-46:u2-x-55:u3", INTERVAL = 2f };
        formation.SetFormationCache();

        Assert.Equal([44, 46, 55], formation.FormationList);
        Assert.Equal([0, 2, 3], Enumerable.Range(0, 3).Select(formation.GetCreateUnitIndex));
        // Place 44 lies one INTERVAL from the centre on both axes. For Red z changes its sign and
        // x stays, so the formation is mirrored and not rotated.
        Assert.Equal((-2f, 2f), At(enumTeam.Blue));
        Assert.Equal((-2f, -2f), At(enumTeam.Red));

        (float X, float Z) At(enumTeam team)
        {
            K.Vector3 place = formation.GetCreatePos(0, team, 0f, 0f);
            return (place.x, place.z);
        }
    }

    [Fact]
    public void SpectatorsStayFarEnoughBehindToSeeEveryHand()
    {
        GameConfigData config = new()
        {
            OBSERVE_DELAY_MILLISEC = 500,
            OBSERVE_CARD_PATH_TIMING = 50,
            FIRE_OFFSET_3 = "1_2.5_x",
        };
        // The timing of 50 is below the minimum and is raised to 100, with an error in the log.
        // The delay is built on the raised value: 500 + 100 = 600.
        Assert.Equal((100, 600), (config.GetObserveCardPathMS(), config.GetObserveDelayMS()));
        // The offset is looked up by the name of its field, and the part x, which is no number,
        // becomes 0.
        Assert.Equal(new K.Vector3(1f, 2.5f, 0f), config.GetFireOffest("FIRE_OFFSET_3"));
        Assert.True(config.IsSeriesAction(enumUnitType.TOWER, enumUnitAni.Idle));
        Assert.Contains("[E] GameConfig.csv OBSERVE_CARD_PATH_TIMING(50) is less 100", Host.Log.Errors);
    }
}
