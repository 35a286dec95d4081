using RuneClash.Lobby;

namespace RuneClash.Tutorial;

/// <summary>Lies on a card of its window, wherever the card is shown now: decks and lists show others in the same places.</summary>
public sealed class CardSpot : Component
{
    private UIWidget? spot;
    private OutGameCard? shown;
    private int card;

    /// <returns>What a lesson points at; hidden while the card is nowhere.</returns>
    public SceneObject Begin(int card)
    {
        this.card = card;
        spot = UiTree.Add(Transform, "card").Add<UIWidget>();
        spot.mExceptBound = true;
        Place();
        return spot.Obj;
    }

    /// <summary>What the player touches when he follows the hand.</summary>
    public static SceneObject CardAt(SceneObject named) => named.Above<CardSpot>()?.shown.OrNone()?.Obj ?? named;

    protected override void HookLate() => Place();

    private void Place()
    {
        if (shown.OrNone() is not { Obj.Active: true } now || now.outGameCardData?.OriginCardId != card)
            shown = Transform.Parent?.Obj.All<OutGameCard>().Find(one => one.outGameCardData?.OriginCardId == card);
        UIWidget? area = shown?.Obj.Below<UIWidget>();
        spot.Show(area != null);
        if (area == null || spot == null)
            return;
        Vec3[] corners = area.worldCorners;
        Vec3 low = Transform.ToLocal(corners[0]), high = Transform.ToLocal(corners[2]);
        spot.Transform.LocalPosition = (low + high) / 2;
        spot.Resize((int)(high.X - low.X), (int)(high.Y - low.Y));
    }
}
