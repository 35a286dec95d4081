namespace K.Logic;

/// <summary>Where a card can be played. With <see cref="Snap"/>, only at fixed squares of the map.</summary>
public enum enumSUMMONTYPE
{
    Free = 1,
    Snap = 2,
}

/// <summary>The unit that a card summons at a certain level.</summary>
public class BaseUpGradeProperty : IProperty<int>
{
    public int CARD_ID;
    public int UNIT_ID;
    public int LEVEL;
    public int CARD_USE_NOTICE = 1;

    public int GetKey() => CARD_ID;
}

public class UpGradeProperty : BaseUpGradeProperty
{
    public int REQ_COUNT;
    public int X_MANA_COST;
    public int UNIT_ID2;
    public int UNIT_ID3;
    public int FORMATION_ID;
    public enumSUMMONTYPE SUMMON_TYPE = enumSUMMONTYPE.Free;
    public int SNAP_DEPTH_1;
    public int SNAP_DEPTH_2;
    public int SNAP_DEPTH_3;
    public int SNAP_WIDTH_1;
    public int SNAP_WIDTH_2;
    public int SNAP_WIDTH_3;

    private Vector2[]? snapPos;

    public static int GetUnitCount => 3;

    /// <summary>
    /// The fixed squares of <see cref="enumSUMMONTYPE.Snap"/> for the Blue team. They are mirrored for Red. In spite of the names,
    /// SNAP_WIDTH is the row and SNAP_DEPTH the column. If one of the two is negative, it stands for all rows or all columns.
    /// </summary>
    public Vector2[] SnapPos =>
        snapPos ??= [
            new Vector2(SNAP_WIDTH_1, SNAP_DEPTH_1),
            new Vector2(SNAP_WIDTH_2, SNAP_DEPTH_2),
            new Vector2(SNAP_WIDTH_3, SNAP_DEPTH_3),
        ];
}

public class UpGradeHRProperty : BaseUpGradeProperty
{
    public int ROYALTY;
}
