using System;
using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>What must be the same in every run of a battle.</summary>
public enum MatchField
{
    Frame,
    RandomPosition,
    Mana,
    Royalty,
    SkillPoints,
    HandCard,
    NextCard,
    QueuedCards,
    Units,
    UnitId,
    UnitX,
    UnitZ,
    UnitHitPoints,
    UnitState,
    Projectiles,
    ProjectileId,
    ProjectileX,
    ProjectileZ,
}

/// <summary>One value of a frame: of which user, hand place or entity, and its bits.</summary>
public readonly record struct MatchValue(MatchField Field, long Owner, int Bits)
{
    private bool IsFloat => Field is MatchField.Mana or MatchField.UnitX or MatchField.UnitZ or MatchField.ProjectileX or MatchField.ProjectileZ;

    public override string ToString()
    {
        string value = IsFloat
            ? BitConverter.Int32BitsToSingle(Bits).ToString("R", CultureInfo.InvariantCulture)
            : Bits.ToString(CultureInfo.InvariantCulture);
        return string.Create(CultureInfo.InvariantCulture, $"{Field} of {Owner} = {value}");
    }
}

/// <summary>Reads the state of a match as plain numbers, and sums it up in one.</summary>
public static class MatchState
{
    private const ulong HashStart = 14695981039346656037;
    private const ulong HashFactor = 1099511628211;

    /// <summary>Fills the list anew. A list that is used again and again soon stops growing.</summary>
    public static void Read(GameMain match, List<MatchValue> values)
    {
        values.Clear();
        values.Add(new MatchValue(MatchField.Frame, 0, match.Simulator_.CurrentFrameCount));
        values.Add(new MatchValue(MatchField.RandomPosition, 0, match.RandomTable_.randomIndex));
        foreach (GameCardDataManager? cards in match.GetGameCardDataMgrs())
        {
            if (cards?.user != null)
                ReadPlayer(cards.user, cards, values);
        }

        List<Unit> units = match.UnitManager_.UnitList;
        values.Add(new MatchValue(MatchField.Units, 0, units.Count));
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            Vector3 position = unit.Position;
            values.Add(new MatchValue(MatchField.UnitId, unit.EntityId, unit.UnitId));
            values.Add(new MatchValue(MatchField.UnitX, unit.EntityId, BitConverter.SingleToInt32Bits(position.x)));
            values.Add(new MatchValue(MatchField.UnitZ, unit.EntityId, BitConverter.SingleToInt32Bits(position.z)));
            values.Add(new MatchValue(MatchField.UnitHitPoints, unit.EntityId, unit.Status.Hp));
            values.Add(new MatchValue(MatchField.UnitState, unit.EntityId, (int)(unit.Fsm.CurState?.stateEnum ?? enumUnitState.None)));
        }

        List<Projectile> projectiles = match.ProjectileManager_.ListProjectile;
        values.Add(new MatchValue(MatchField.Projectiles, 0, projectiles.Count));
        for (int i = 0; i < projectiles.Count; i++)
        {
            Projectile projectile = projectiles[i];
            Vector3 position = projectile.Position;
            values.Add(new MatchValue(MatchField.ProjectileId, i, projectile.EntityId));
            values.Add(new MatchValue(MatchField.ProjectileX, projectile.EntityId, BitConverter.SingleToInt32Bits(position.x)));
            values.Add(new MatchValue(MatchField.ProjectileZ, projectile.EntityId, BitConverter.SingleToInt32Bits(position.z)));
        }
    }

    public static ulong Hash(List<MatchValue> values)
    {
        ulong hash = HashStart;
        for (int i = 0; i < values.Count; i++)
        {
            MatchValue value = values[i];
            hash = (hash ^ (ulong)value.Field) * HashFactor;
            hash = (hash ^ (ulong)value.Owner) * HashFactor;
            hash = (hash ^ (uint)value.Bits) * HashFactor;
        }
        return hash;
    }

    private static void ReadPlayer(GameUser user, GameCardDataManager cards, List<MatchValue> values)
    {
        values.Add(new MatchValue(MatchField.Mana, user.UserId, BitConverter.SingleToInt32Bits(user.CostGauge)));
        values.Add(new MatchValue(MatchField.Royalty, user.UserId, user.Royalty));
        values.Add(new MatchValue(MatchField.SkillPoints, user.UserId, user.SkillPoint));
        for (int i = 0; i < cards.handCardArray.Length; i++)
            values.Add(new MatchValue(MatchField.HandCard, user.UserId, cards.handCardArray[i]?.CardId ?? 0));
        values.Add(new MatchValue(MatchField.NextCard, user.UserId, cards.nextCardSlot?.cardData?.CardId ?? 0));
        values.Add(new MatchValue(MatchField.QueuedCards, user.UserId, cards.shuffledCard_UniqueIds.Count));
    }
}
