using K;
using K.Logic;
using K.NetworkPackets;
using RuneClash.ContentTool.Arena;

namespace RuneClash.ContentTool.Tests.Battles;

public sealed class SeatTests
{
    /// <summary>The field favours neither side.</summary>
    [Fact]
    public void Players_who_change_seats_fight_the_same_battle()
    {
        _ = RealContent.Host;
        int[] heralds = Contender.HeraldIds();
        // leave out cards that summon several units: their order along x is not mirrored for the other side, so the battles would differ
        int[] cards =
        [
            .. heralds
                .SelectMany(Contender.LegalCards)
                .Distinct()
                .Where(static card => card.GetUpgradePropertyArrayWithLevel(1)!.All(static row => row is null or { FORMATION_ID: 0 }))
                .Select(static card => card.CARD_ID),
        ];
        for (int i = 0; i < cards.Length; i++)
        {
            (int, int)[] players =
            [
                (heralds[i % heralds.Length], cards[i]),
                (heralds[i / 2 % heralds.Length], cards[(i + 1) % cards.Length]),
            ];
            Assert.Equal(Fight(players, enumTeam.Blue), Fight(players, enumTeam.Red));
        }
    }

    /// <summary>Both players play their card, summon their Herald and use his skill.</summary>
    /// <returns>The hit points of all units, twice a second.</returns>
    private static List<int> Fight((int Herald, int Card)[] players, enumTeam firstSeat)
    {
        enumTeam[] seats = [firstSeat, firstSeat.EnemyTeam()];
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = [Player(0), Player(1)], Seed = 1 });
        List<int> life = [];
        for (int frame = 0; frame < 900; frame++)
        {
            match.Step();
            for (int i = 0; i < players.Length; i++)
            {
                int ahead = seats[i].TeamMovingDirZ();
                // a unit that runs into the exact middle of a building may go round it in a direction that is not mirrored for the other
                // side, so avoid the middle
                float x = (i == 0 ? -5.6f : 5.3f) * ahead;
                float beside = x + 1.4f * ahead;
                if (frame == 30)
                    match.Main.UnitManager_.CreateUnitWithCardProperty(
                        DB.Instance.FindCardProperty(players[i].Card)!,
                        skinID: 0,
                        emblemGroupID: 0,
                        emblemGrade: 0,
                        seats[i],
                        i + 1,
                        x,
                        -3.4f * ahead,
                        growCost: 1,
                        level: 1,
                        unitSerialName: "",
                        baseWayX: 0f,
                        baseWayZ: 0f
                    );
                else if (frame == 90)
                    Send(GameUserAction.CreateHrUnit(beside, -4.7f * ahead, i + 1, 1, seats[i]));
                else if (frame == 240)
                    Send(GameUserAction.CreateHrSkillReserve(i + 1, true, x, 1.2f * ahead));
                if (frame % 15 == 0)
                    life.AddRange(
                        match.Main.UnitManager_.UnitList.Where(unit => unit.Team == seats[i]).Select(static unit => unit.Status.Hp)
                    );
            }
        }
        return life;

        PlayerList.Player Player(int i)
        {
            PlayerList.Player player = Contender.FromTraining(players[i].Herald, enumDifficulty.NORMAL).ToPlayer(seats[i]);
            player.uid = i + 1;
            return player;
        }

        void Send(GamePacket command)
        {
            command.eventTimeMs = GameUserAction.GetEventFrameForAI(match.Main);
            match.Main.InputQueue_.Push(command);
        }
    }
}
