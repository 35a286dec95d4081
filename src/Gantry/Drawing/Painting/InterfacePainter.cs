using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws the quads that the interface toolkit wrote, and between them the effects, pictures and lines that stand in panels, by render queue.</summary>
internal sealed class InterfacePainter(QuadPainter quads, LoosePainter loose)
{
    private readonly List<Drawable> between = [];

    /// <param name="pixels">Size of the picture that it draws into.</param>
    /// <param name="flipped">For a picture that is shown later instead of the window: those are kept from the top.</param>
    public void Paint(SceneCamera camera, Seen seen, Vec2 pixels, bool flipped)
    {
        Mat4 toPicture = camera.View * camera.Projection;
        ShownSizes sizes = new(toPicture, pixels, quads.Device);
        if (flipped)
            toPicture *= Mat4.CreateScale(1, -1, 1);
        quads.Begin(toPicture, DepthUse.None);
        between.Clear();
        foreach (Particles one in seen.Effects)
            Sort(one);
        foreach (MeshView one in seen.Pictures)
            Sort(one);
        foreach (LineStrip one in seen.Lines)
            Sort(one);
        int next = 0;
        if (camera.Quads is { CornerCount: > 0 } sheet)
        {
            QuadPainter.Loaded loaded = quads.Load(sheet.Corners.AsSpan(0, sheet.CornerCount));
            foreach (QuadRun run in sheet.Runs)
            {
                for (; next < between.Count && QueueOf(between[next]) < run.RenderQueue; next++)
                    loose.Paint(between[next], camera);
                for (int from = run.FirstQuad, end = from + run.Count; from < end;)
                {
                    int count = sizes.CountAlike(sheet.Corners.AsSpan(from * 4, (end - from) * 4), run.Texture, out float? copy);
                    quads.Paint(run.Texture, run.AlphaTexture, run.Material.Color, run.ClipRange, run.ClipArgs, run.Material.Shader?.IsGrey == true, copy: copy);
                    quads.Draw(loaded, from, count);
                    from += count;
                }
            }
        }
        for (; next < between.Count; next++)
            loose.Paint(between[next], camera);
    }

    private void Sort(Drawable one)
    {
        int at = between.Count;
        while (at > 0 && QueueOf(between[at - 1]) > QueueOf(one))
            at--;
        between.Insert(at, one);
    }

    private static int QueueOf(Drawable one) => one.Used.Count > 0 ? one.Used[0].RenderQueue : one.SortingOrder;
}
