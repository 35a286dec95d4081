using System.Runtime.InteropServices;

namespace Gantry.Drawing;

/// <summary>The drawables in the layers of one camera in this frame, grouped by the way they are drawn. The lists are reused.</summary>
internal sealed class Seen
{
    public readonly List<MeshView> Still = [];
    public readonly List<MeshView> Figures = [];
    public readonly List<MeshView> Pictures = [];
    public readonly List<Particles> Effects = [];
    public readonly List<LineStrip> Lines = [];
    private float[] distances = [];

    /// <summary>
    /// Sorts the nearest figures first. When opaque figures are drawn in this order, hidden pixels need not be calculated.
    /// </summary>
    public void SortNearFirst(Vec3 eye)
    {
        if (distances.Length < Figures.Count)
            distances = new float[Figures.Count * 2];
        for (int i = 0; i < Figures.Count; i++)
            distances[i] = Vec3.DistanceSquared(Figures[i].Transform.Position, eye);
        distances.AsSpan(0, Figures.Count).Sort(CollectionsMarshal.AsSpan(Figures));
    }

    public void Look(int layers)
    {
        Still.Clear();
        Figures.Clear();
        Pictures.Clear();
        Effects.Clear();
        Lines.Clear();
        // by index, because foreach would allocate an enumerator for an `IReadOnlyList`
        IReadOnlyList<Drawable> all = Drawable.Live;
        for (int i = 0; i < all.Count; i++)
        {
            Drawable drawable = all[i];
            if ((layers & 1 << drawable.Obj.Layer) == 0)
                continue;
            switch (drawable)
            {
                case MeshView { Mesh: { } mesh } view when mesh.IsAlive():
                    List<MeshView> group =
                        mesh.IsQuad ? Pictures
                        : view.Still ? Still
                        : Figures;
                    group.Add(view);
                    break;
                case Particles { IsDrawn: true } particles:
                    Effects.Add(particles);
                    break;
                case LineStrip { Count: > 1 } line:
                    Lines.Add(line);
                    break;
            }
        }
    }
}
