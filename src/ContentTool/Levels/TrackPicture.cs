/*
 * Renders finished walks side by side into one bitmap, with a panel for each walk. The public Draw
 * sizes the picture by the widest and the deepest grid, then moves and scales the canvas for each
 * panel, so that the private Draw can work in board coordinates. That one paints in layers, from
 * the ground over way points and towers to the tracks, and later layers cover earlier ones. The
 * caller owns the returned bitmap and must dispose it.
 */
using SkiaSharp;

namespace RuneClash.ContentTool.Levels;

/// <summary>Draws boards from above with their towers and way points, and the ways of all walkers with a dot for each second.</summary>
internal static class TrackPicture
{
    private const int Scale = 24;
    /// <summary>
    /// Has to equal the number of points that a track gets for each second of walking, or the dots
    /// no longer mark seconds.
    /// </summary>
    private const int PointsPerSecond = 30;
    private static readonly SKColor Blue = new(40, 90, 220);
    private static readonly SKColor Red = new(210, 50, 40);

    public static SKBitmap Draw(IReadOnlyList<LaneWalk> walks)
    {
        int width = walks.Max(walk => walk.Main.NodeContainor_.width) * Scale;
        int height = walks.Max(walk => walk.Main.NodeContainor_.depth) * Scale;
        // One Scale of space separates the panels, with none after the last: three boards 18 wide
        // give 3 * (432 + 24) - 24 = 1344 pixels.
        SKBitmap picture = new(walks.Count * (width + Scale) - Scale, height);
        using SKCanvas canvas = new(picture);
        canvas.Clear(SKColors.White);
        for (int i = 0; i < walks.Count; i++)
        {
            canvas.Save();
            // Puts the origin in the middle of the panel, because board coordinates have their
            // zero at the centre of the board.
            canvas.Translate(i * (width + Scale) + width / 2f, height / 2f);
            // The negative factor turns the picture, so that greater z is further up. From here
            // on, lengths are board units: a square of 0.96 becomes about 23 pixels wide.
            canvas.Scale(Scale, -Scale);
            Draw(canvas, walks[i]);
            canvas.Restore();
        }
        return picture;
    }

    private static void Draw(SKCanvas canvas, LaneWalk walk)
    {
        using SKPaint paint = new() { IsAntialias = true };
        NodeContainor grid = walk.Main.NodeContainor_;
        for (int x = 0; x < grid.width; x++)
        {
            for (int y = 0; y < grid.depth; y++)
            {
                PathNode node = grid.GetPathNode(x, y)!;
                SKColor ground = node.walkable ? new SKColor(232, 236, 214) : new SKColor(190, 180, 160);
                // An obstacle gets its own colour whether or not the node is walkable.
                paint.Color = node.rvo_Obstacle ? new SKColor(90, 130, 150) : ground;
                canvas.DrawRect(node.xCoord - 0.48f, node.zCoord - 0.48f, 0.96f, 0.96f, paint);
            }
        }

        foreach (enumTeam team in new[] { enumTeam.Blue, enumTeam.Red })
        {
            paint.Color = Colour(team).WithAlpha(110);
            for (int i = 0; i < walk.Main.GameLevel_.GetWayTransformCount(team); i++)
            {
                K.Vector3 way = walk.Main.GameLevel_.GetWayTransform(team, i).Position_;
                canvas.DrawRect(way.x - 0.3f, way.z - 0.3f, 0.6f, 0.6f, paint);
            }
        }
        foreach (Unit tower in walk.Main.UnitManager_.UnitList.Where(unit => unit.IsStructureType))
        {
            paint.Color = Colour(tower.Team);
            canvas.DrawCircle(tower.Position.x, tower.Position.z, tower.OverlapRadius, paint);
        }
        foreach (LaneWalk.Track track in walk.Tracks)
        {
            paint.Color = Colour(track.Team).WithAlpha(170);
            paint.StrokeWidth = 0.06f;
            for (int i = 1; i < track.Points.Count; i++)
                canvas.DrawLine(track.Points[i - 1].x, track.Points[i - 1].z, track.Points[i].x, track.Points[i].z, paint);
            for (int i = 0; i < track.Points.Count; i += PointsPerSecond)
                canvas.DrawCircle(track.Points[i].x, track.Points[i].z, 0.09f, paint);
        }
    }

    private static SKColor Colour(enumTeam team) => team == enumTeam.Blue ? Blue : Red;
}
