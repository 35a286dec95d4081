/*
 * Describes the lists of facts that are shown for a card. A layout row names up to twelve facts by
 * id; SlotIdList collects the ids in use, and SlotInfoList looks up a SlotInfoProperty for each of
 * them in DB.Instance. Both lists are built at the first read and then kept, so the slot fields
 * and the tables must be filled before that. A fact can name a further layout through
 * SLOT_LAYOUT_ID, which lets one list open another.
 */
using System.Collections.Generic;

namespace K.Logic;

public enum enumSlotInfoType
{
    label = 0,
    btn = 1,
    btn_special = 2,
    label_special = 3,
    btn_popup = 4,
}

public enum enumSlotStringFormat
{
    with_value = 1,
    only_string = 2,
}

/// <summary>The facts that a window shows about a card, or about another unit that belongs to the card, in their order.</summary>
public class SlotLayoutProperty : IProperty<int>
{
    public int ID;
    public int SLOT_01;
    public int SLOT_02;
    public int SLOT_03;
    public int SLOT_04;
    public int SLOT_05;
    public int SLOT_06;
    public int SLOT_07;
    public int SLOT_08;
    public int SLOT_09;
    public int SLOT_10;
    public int SLOT_11;
    public int SLOT_12;

    /// <summary>
    /// Null until the first read of SlotIdList. A later change to a SLOT field doesn't reach a list
    /// that already exists.
    /// </summary>
    private List<int>? slotIdList;
    private List<SlotInfoProperty?>? slotInfoList;

    public List<int> SlotIdList
    {
        get
        {
            if (slotIdList == null)
            {
                List<int> ids = [];
                int[] slots = [SLOT_01, SLOT_02, SLOT_03, SLOT_04, SLOT_05, SLOT_06, SLOT_07, SLOT_08, SLOT_09, SLOT_10, SLOT_11, SLOT_12];
                foreach (int id in slots)
                {
                    // An id of 0 or less marks an unused slot. Leaving it out closes the gap:
                    // slots 5, 0, 7 give the list 5, 7, so an index in the list is not a slot
                    // number.
                    if (id > 0)
                        ids.Add(id);
                }
                slotIdList = ids;
            }
            return slotIdList;
        }
    }

    /// <summary>One entry for each id in <see cref="SlotIdList"/>. An entry is null if no row has this id.</summary>
    public List<SlotInfoProperty?> SlotInfoList
    {
        // Follows the order of SlotIdList, so equal indexes belong together. A null from a failed
        // lookup is kept like any other entry and is not looked up again.
        get
        {
            if (slotInfoList == null)
            {
                List<SlotInfoProperty?> infos = [];
                foreach (int id in SlotIdList)
                    infos.Add(DB.Instance.FindSlotInfoProperty(id));
                slotInfoList = infos;
            }
            return slotInfoList;
        }
    }

    public int GetKey() => ID;

    /// <summary>
    /// The copy is shallow. Lists that were already built are shared by both objects, and SLOT
    /// fields changed on the copy don't alter them; lists not yet built are made separately by each
    /// object.
    /// </summary>
    public SlotLayoutProperty Clone() => (SlotLayoutProperty)MemberwiseClone();
}

/// <summary>A fact about a card, with its value at each card level.</summary>
public class SlotInfoProperty : IProperty<int>
{
    public int ID;
    public enumSlotInfoType SLOT_TYPE;
    public string ICON = "";
    public string TITLE_STRING = "";
    public enumSlotStringFormat IS_STRING;
    public string VALUE_STRING = "";
    /// <summary>
    /// Index 0 belongs to card level 1 and index 9 to level 10. The ten VALUE_LEVEL properties
    /// below read and write this array, so it must keep at least ten elements.
    /// </summary>
    public float[] VALUE_LEVEL = new float[10];
    public int ROUND_DIGITS;

    /// <summary>Id of the <see cref="SlotLayoutProperty"/> with the facts that open at a click on this one. 0 = none.</summary>
    public int SLOT_LAYOUT_ID;

    /// <summary>
    /// Gives a single array element a name of its own, so that a numbered column can be set like a
    /// field. The number in the name is one higher than the index.
    /// </summary>
    public float VALUE_LEVEL01
    {
        get => VALUE_LEVEL[0];
        set => VALUE_LEVEL[0] = value;
    }

    public float VALUE_LEVEL02
    {
        get => VALUE_LEVEL[1];
        set => VALUE_LEVEL[1] = value;
    }

    public float VALUE_LEVEL03
    {
        get => VALUE_LEVEL[2];
        set => VALUE_LEVEL[2] = value;
    }

    public float VALUE_LEVEL04
    {
        get => VALUE_LEVEL[3];
        set => VALUE_LEVEL[3] = value;
    }

    public float VALUE_LEVEL05
    {
        get => VALUE_LEVEL[4];
        set => VALUE_LEVEL[4] = value;
    }

    public float VALUE_LEVEL06
    {
        get => VALUE_LEVEL[5];
        set => VALUE_LEVEL[5] = value;
    }

    public float VALUE_LEVEL07
    {
        get => VALUE_LEVEL[6];
        set => VALUE_LEVEL[6] = value;
    }

    public float VALUE_LEVEL08
    {
        get => VALUE_LEVEL[7];
        set => VALUE_LEVEL[7] = value;
    }

    public float VALUE_LEVEL09
    {
        get => VALUE_LEVEL[8];
        set => VALUE_LEVEL[8] = value;
    }

    public float VALUE_LEVEL10
    {
        get => VALUE_LEVEL[9];
        set => VALUE_LEVEL[9] = value;
    }

    public int GetKey() => ID;

    /// <summary>
    /// Takes a zero-based index, not a card level. Values outside the array are moved to the
    /// nearest end: -1 gives the value of level 1, and 12 gives that of level 10.
    /// </summary>
    public float GetValueLevel(int index) => VALUE_LEVEL[Utils.Math.Clamp(index, 0, VALUE_LEVEL.Length - 1)];
}
