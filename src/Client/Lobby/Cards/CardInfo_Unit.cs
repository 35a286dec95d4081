/*
 * Keeps rounded numbers by slot index, each entry pairing the current values with those it
 * replaced. `InitSlots` reads a layout and passes each slot to `InitSlot`, which moves the old
 * values into the "last" fields; the getters then read the entry. A caller that wants no former
 * values must call `Reset` first.
 */
namespace K.Utils;

/// <summary>
/// The values of a card at its level and at the next one. For each of them, the value before the last call of <see cref="InitSlot"/> is
/// kept, too.
/// </summary>
public class CardInfo_Unit
{
    private Dictionary<int, CardInfo_Unit_Status> statusDic = [];
    private Dictionary<int, CardInfo_Unit_Status> parentOriginStatusDic = [];
    private Dictionary<int, CardInfo_Unit_Status> parentEquipStatusDic = [];
    private Dictionary<int, CardInfo_Unit_Status> parentParentOriginStatusDic = [];
    private Dictionary<int, CardInfo_Unit_Status> parentParentEquipStatusDic = [];

    public sealed record CardInfo_Unit_Status(
        float lastSlotValue,
        float slotValue,
        float lastSlotNextValue,
        float slotNextValue,
        bool isConfigData
    );

    /// <summary>
    /// Assigns new dictionaries instead of clearing the old ones, because another unit may hold
    /// this `statusDic` as its parent's. Clearing would empty it there, too.
    /// </summary>
    public void Reset()
    {
        statusDic = [];
        parentOriginStatusDic = [];
        parentEquipStatusDic = [];
        parentParentOriginStatusDic = [];
        parentParentEquipStatusDic = [];
    }

    public void InitSlots(
        int level,
        SlotLayoutProperty? layout,
        CardInfo_Unit? parentOrigin,
        CardInfo_Unit? parentEquip,
        CardInfo_Unit? grandparentOrigin,
        CardInfo_Unit? grandparentEquip,
        bool isConfig
    )
    {
        // Levels count from 1 but `GetValueLevel` gets one less, so level 3 reads 2 for now and 3
        // for next. A null slot is skipped but still uses up its index, and its earlier entry
        // stays.
        List<SlotInfoProperty?> slots = layout?.SlotInfoList ?? [];
        for (int i = 0; i < slots.Count; i++)
            if (slots[i] is { } slot)
                InitSlot(i, slot.GetValueLevel(level - 1), slot.GetValueLevel(level), slot.ROUND_DIGITS, isConfig);
        // Shares the parent's live dictionary, so its later `InitSlot` calls show here until it is
        // reset. A null parent keeps the previous link.
        parentOriginStatusDic = parentOrigin?.statusDic ?? parentOriginStatusDic;
        parentEquipStatusDic = parentEquip?.statusDic ?? parentEquipStatusDic;
        parentParentOriginStatusDic = grandparentOrigin?.statusDic ?? parentParentOriginStatusDic;
        parentParentEquipStatusDic = grandparentEquip?.statusDic ?? parentParentEquipStatusDic;
    }

    public void InitSlot(int index, float value, float nextValue, int digits, bool isConfig)
    {
        // Without an entry, the former values are 0. Storing 10 and then 12 gives last 0, then
        // last 10.
        CardInfo_Unit_Status? former = statusDic.GetValueOrDefault(index);
        statusDic[index] = new(
            former?.slotValue ?? 0,
            GetRoundByValueType(value, digits),
            former?.slotNextValue ?? 0,
            GetRoundByValueType(nextValue, digits),
            isConfig
        );
    }

    /// <summary>
    /// An unknown index gives 0, just like a stored 0.
    /// </summary>
    public float GetValue(int index) => statusDic.GetValueOrDefault(index)?.slotValue ?? 0;

    public float GetNextValue(int index) => statusDic.GetValueOrDefault(index)?.slotNextValue ?? 0;

    public float GetLastValue(int index) => statusDic.GetValueOrDefault(index)?.lastSlotValue ?? 0;

    public float GetLastNextValue(int index) => statusDic.GetValueOrDefault(index)?.lastSlotNextValue ?? 0;

    public bool GetConfigValue(int index) => statusDic.GetValueOrDefault(index)?.isConfigData == true;

    public static float GetRoundByValueType(float value, int digits) => CardInfo.GetClacRound(value, digits);

    /// <summary>
    /// The entries are immutable, so copying the dictionaries is enough to separate the clone from
    /// later changes.
    /// </summary>
    public CardInfo_Unit Clone() =>
        new()
        {
            statusDic = new(statusDic),
            parentOriginStatusDic = new(parentOriginStatusDic),
            parentEquipStatusDic = new(parentEquipStatusDic),
            parentParentOriginStatusDic = new(parentParentOriginStatusDic),
            parentParentEquipStatusDic = new(parentParentEquipStatusDic),
        };
}
