using K.NetworkPackets;

namespace RuneClash.ContentTool.Levels;

/// <summary>
/// Lets units without skills, which can't be killed, walk on a real battlefield. They show where a map leads units, where they crowd, and
/// whether any get stuck.
/// </summary>
public sealed class LaneWalk : IDisposable
{
    /// <summary>A walker, and his position in each frame.</summary>
    public sealed record Track(enumTeam Team, Unit Walker, List<K.Vector3> Points);

    private readonly HeadlessMatch match;
    private readonly UnitProperty walkerRow;
    private readonly List<Track> tracks = [];

    /// <param name="walkerCard">The unit whose speed and size the walkers have.</param>
    public LaneWalk(enumCardColor mapColor, UnitProperty walkerCard)
    {
        PlayerList.Player[] players = new[] { enumTeam.Blue, enumTeam.Red }
            .Select(team => new PlayerList.Player
            {
                uid = (int)team,
                team = (int)team,
                tier = 1,
                rank = 1,
                deck = new CardDeck { mapColor = (int)mapColor },
            })
            .ToArray();
        match = new HeadlessMatch(new HeadlessMatchSetup { Players = players, Seed = 1 });

        walkerRow = walkerCard.Clone();
        walkerRow.MAX_HP = int.MaxValue;
        walkerRow.LIFETIME = 0f;
        walkerRow.SKILL_ID1 = 0;
        walkerRow.SKILL_ID2 = 0;
        walkerRow.SKILL_ID3 = 0;
        walkerRow.SKILL_ID4 = 0;
        walkerRow.SKILL_ONCREATE = 0;
        walkerRow.SKILL_ONDIE = 0;
        walkerRow.HR_SKILL_ID = 0;
        walkerRow.INSTANT_HR_SKILL_ID = 0;
        walkerRow.CHARGE_ID = 0;
    }

    public GameMain Main => match.Main;

    public IReadOnlyList<Track> Tracks => tracks;

    /// <summary>
    /// Puts a walker on a square of his own half. For the red team, columns and rows are counted from the opposite corner.
    /// </summary>
    public Unit Place(enumTeam team, int column, int row)
    {
        NodeContainor grid = Main.NodeContainor_;
        PathNode? node =
            team == enumTeam.Red ? grid.GetPathNode(grid.width - 1 - column, grid.depth - 1 - row) : grid.GetPathNode(column, row);
        K.Vector3 pos = node!.position;
        Unit walker = Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = pos,
                unitProp = walkerRow,
                level = 1,
            }
        )!;
        tracks.Add(new Track(team, walker, [pos]));
        return walker;
    }

    public void Walk(float seconds)
    {
        int frames = (int)(seconds * GameConfig.Instance.FramePerSec_HighFrame);
        for (int i = 0; i < frames; i++)
        {
            match.Step();
            foreach (Track track in tracks)
                track.Points.Add(track.Walker.Position);
        }
    }

    public void Dispose() => match.Dispose();
}
