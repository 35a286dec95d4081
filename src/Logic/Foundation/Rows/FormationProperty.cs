using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>
/// The positions of units that are summoned together, for example by one card. A position is a cell of a grid with 10 columns and 10 rows:
/// column + 10 * row. The place of the summon is column 5, row 5. Rows with lower numbers are nearer to the enemy.
/// </summary>
public class FormationProperty : IProperty<int>
{
    public int FORMATION_ID;

    /// <summary>The positions. With <c>45-54:u2</c> the card's first unit stands at 45, and its second one at 54.</summary>
    public string FORMATION_STR = "";
    public float CREATE_DELAYTIME;
    public float INTERVAL;
    public int FORMATION_COUNT;

    /// <summary>
    /// Tells which of the card's units stands at a position: 1 for UNIT_ID of <see cref="UpGradeProperty"/>, 2 for UNIT_ID2, 3 for
    /// UNIT_ID3. Contains only positions for which <see cref="FORMATION_STR"/> names a unit. null if there are none.
    /// </summary>
    public Dictionary<int, int>? formation_unitIndex_Table;

    public List<int>? formationList;

    private const int Columns = 10;

    public static int CenterX => 5;

    public static int CenterZ => 5;

    public List<int> FormationList
    {
        get
        {
            if (formationList == null)
                SetFormationCache();
            return formationList!;
        }
    }

    public int GetKey() => FORMATION_ID;

    public void SetFormationCache()
    {
        formation_unitIndex_Table = null;
        formationList = [];
        if (string.IsNullOrEmpty(FORMATION_STR))
            return;
        foreach (string piece in FORMATION_STR.Split('-'))
        {
            string[] parts = piece.Split(':');
            if (!int.TryParse(parts[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out int position))
                continue;
            formationList.Add(position);
            if (parts.Length > 1)
            {
                formation_unitIndex_Table ??= [];
                int unitIndex = parts[1] switch
                {
                    "u2" => 2,
                    "u3" => 3,
                    _ => 1,
                };
                formation_unitIndex_Table.TryAdd(position, unitIndex);
            }
        }
        SetFormationCount();
    }

    public void SetFormationCount() => FORMATION_COUNT = formationList?.Count ?? 0;

    /// <summary>World position of one unit. The formations of the two teams face each other.</summary>
    public Vector3 GetCreatePos(int formationDataIndex, enumTeam ownerTeam, float pivotX, float pivotZ)
    {
        int position = FormationList[formationDataIndex];
        int row = position / Columns;
        float x = INTERVAL * (float)((position % Columns) - CenterX);
        float z = (float)(ownerTeam == enumTeam.Red ? row - CenterZ : CenterZ - row) * INTERVAL;
        return new Vector3(x + pivotX, GameConfig.Instance.GroundY, z + pivotZ);
    }

    /// <summary>
    /// World position of one unit in a formation around <paramref name="ownerRot"/>. The formation faces in the same direction.
    /// </summary>
    public Vector3 GetCreatePosWithTransform(int formationDataIndex, UnitTransform? ownerRot)
    {
        int position = FormationList[formationDataIndex];
        Vector3 offset = new(
            INTERVAL * (float)((position % Columns) - CenterX),
            GameConfig.Instance.GroundY,
            (float)(CenterZ - (position / Columns)) * INTERVAL
        );
        if (ownerRot == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] formation error . {0}", formationDataIndex);
            return offset;
        }
        return (ownerRot.LocalRotation_ * offset) + ownerRot.Position_;
    }

    /// <summary>
    /// Which of the card's units stands at a position, from 1 to 3, as in <see cref="formation_unitIndex_Table"/>. 0 if
    /// <see cref="FORMATION_STR"/> names no unit for it.
    /// </summary>
    public int GetCreateUnitIndex(int formationDataIndex) =>
        formation_unitIndex_Table is not null && formation_unitIndex_Table.TryGetValue(FormationList[formationDataIndex], out int unitIndex)
            ? unitIndex
            : 0;
}
