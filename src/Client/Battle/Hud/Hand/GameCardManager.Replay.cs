using K.NetworkPackets;

namespace RuneClash.Battle;

// In replays and for spectators the hand shows how cards are selected and dragged. Some X mana cards also show how much mana they get. A
// packet can wait until its card is in the hand.
public sealed partial class GameCardManager
{
    private readonly List<GamePacket> queueReplayCardPacket = [];

    private void OnEvent_CardPick(int slotId, bool selected)
    {
        if (GetGameCardInHand(slotId) is not { } widget)
            queueReplayCardPacket.Add(GameUserAction.CardPick(slotId, user?.UserId ?? 0, TEAM, selected));
        else if (selected)
            SelectCard(widget);
        else
            UnSelectCard(widget);
    }

    private void OnEvent_CardXManaCharge(int slotId, int charge)
    {
        if (GetGameCardInHand(slotId) is { } widget)
            widget.UpdatePreviewCost(charge);
        else
            queueReplayCardPacket.Add(GameUserAction.CardXManaCharge(slotId, user?.UserId ?? 0, TEAM, charge));
    }

    /// <param name="delay">
    /// Seconds that the packet has waited for its card. The line from the hand to the board is shown for that much less time.
    /// </param>
    private void OnEvent_CardDrag(int slotId, float x, float z, float delay)
    {
        if (Match is not { Simulator_.DoingSkipAhead: false } match)
            return;
        if (GetGameCardInHand(slotId) is not { } widget)
        {
            queueReplayCardPacket.Add(GameUserAction.CardDrag(x, z, slotId, user?.UserId ?? 0, TEAM));
            return;
        }
        if (ReplayCardUseLineManager.Instance is not { } lines || GroundBelow(widget) is not { } start)
            return;
        float seconds = (DB.Instance.ConfigData.GetCardPathMS(match.IsObserve) / 1000f) - delay;
        lines.ShowLine(
            user == match.UserManager_.BottomUser,
            start,
            new(x, GroundY, z),
            seconds,
            () => GroundBelow(widget.OrNone()) ?? start
        );
    }

    /// <summary>The point of the board that the player sees behind the card.</summary>
    private Vec3? GroundBelow(GameCard? card)
    {
        if (card == null || CameraOf(card)?.ToScreen(card.Transform.Position) is not { } point)
            return null;
        return GroundAt(new(point.X, point.Y), out Vec3 ground) ? ground with { Y = GroundY } : null;
    }

    private void ReplayWaitingPackets(float seconds)
    {
        if (queueReplayCardPacket.Count == 0)
            return;
        // Only packets whose card is in the hand are replayed, so these calls add nothing to the list.
        foreach (GamePacket packet in queueReplayCardPacket)
        {
            packet.float3 += seconds;
            if (GetGameCardInHand(packet.slotUnitqueIdOfDeck) == null)
                continue;
            // These packets don't use int4. Here it marks the ones that can be removed.
            packet.int4 = 1;
            switch (packet.Type_)
            {
                case GamePacket.Type.CardDrag:
                    OnEvent_CardDrag(packet.int1, packet.float1, packet.float2, packet.float3);
                    break;
                case GamePacket.Type.XManaCharge:
                    OnEvent_CardXManaCharge(packet.int1, packet.int3);
                    break;
                case GamePacket.Type.CardPick:
                    OnEvent_CardPick(packet.int1, packet.int3 == 1);
                    break;
            }
        }
        queueReplayCardPacket.RemoveAll(static packet => packet.int4 == 1);
    }
}
