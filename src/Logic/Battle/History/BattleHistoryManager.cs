/*
 * Keeps the trace events and unit hashes of a battle in memory and turns them into one text file
 * on request. SaveBattleHistory_Internal chooses the file name, MakeText builds the text and
 * WriteFile stores it. The lists are cleared only after WriteFile reports success. The WriteFile
 * of this class just logs an error and returns false, so without an override a save returns "" and
 * keeps the trace. Initialize supplies the match whose users and seed go into a generated file
 * name, and Release lets go of it.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Text;

namespace K.Logic;

/// <summary>
/// A diagnostic trace of one battle, for finding out where the battles of two clients diverged. At present nothing adds events to it. A
/// subclass has to provide the access to files and the local time.
/// </summary>
public class BattleHistoryManager
{
    public DeepLevel currentLogDeepLevel = DeepLevel.level2;
    public GameMain? gameMain_;
    /// <summary>
    /// Saving and clearing don't look at this flag, so code that adds events has to ask IsEnabled
    /// itself.
    /// </summary>
    public bool enabled = true;
    public List<BattleHistory> historys = [];
    /// <summary>
    /// Decides which units the file lists. unitJsonHashs only supplies the text for them, so a hash
    /// whose key is missing here appears in the count but gets no line.
    /// </summary>
    public List<int> unitJsonKeys = [];
    public OrderedDictionary<int, string> unitJsonHashs = [];
    public string saveRootDir = "";
    public string userInfoLog = "";
    public string SavedFile_PathFileName = "";
    public string SavedFile_FileName = "";

    public enum DeepLevel
    {
        level1 = 1,
        level2 = 2,
        level3 = 3,
    }

    /// <summary>
    /// These properties hand out the lists themselves, so ClearHistory also empties them for a
    /// caller that still holds one.
    /// </summary>
    public List<BattleHistory> Historys => historys;
    public List<int> UnitJsonKeys => unitJsonKeys;
    public OrderedDictionary<int, string> UnitJsonHashs => unitJsonHashs;

    public virtual void Initialize(GameMain gameMain, string saveRootDir)
    {
        gameMain_ = gameMain;
        this.saveRootDir = saveRootDir;
    }

    public virtual void UploadBattleHistory() { }

    public bool IsEnabled() => enabled;

    public void SetEnabled(bool value) => enabled = value;

    public void SetMainUserInfo(string info) => userInfoLog = info;

    /// <summary>
    /// Leaves userInfoLog and the names of the last saved file as they are.
    /// </summary>
    public void ClearHistory()
    {
        historys.Clear();
        unitJsonKeys.Clear();
        unitJsonHashs.Clear();
    }

    public void Release()
    {
        ClearHistory();
        gameMain_ = null;
    }

    /// <summary>Writes the trace to a file, clears it and returns the path. Returns "" if the trace is empty or can't be written.</summary>
    public string SaveBattleHistory_Internal(string path, string fileName, bool compress)
    {
        if (historys.Count == 0)
            return "";
        // Read once, so that the file's name and its header show the same time.
        DateTime now = LocalTime();
        if (string.IsNullOrEmpty(fileName))
        {
            // Works without a match too: missing users become -1 and a missing seed 0. With the
            // default LocalTime that gives battleHistory_-1_-1_0_19700101-000000.txt.
            GameUserManager? users = gameMain_?.UserManager_;
            long bottomId = users?.BottomUser?.UserId ?? -1;
            long topId = users?.TopUser?.UserId ?? -1;
            int seed = users?.RandomSeed ?? 0;
            fileName = string.Create(CultureInfo.InvariantCulture, $"battleHistory_{bottomId}_{topId}_{seed}_{now:yyyyMMdd-HHmmss}.txt");
        }

        string fullPath = path + "/" + fileName;
        // Leaves before the lists are cleared, so the caller can try again with another path.
        if (!WriteFile(fullPath, MakeText(now)))
            return "";
        SavedFile_PathFileName = fullPath;
        SavedFile_FileName = fileName;
        ClearHistory();
        return fullPath;
    }

    /// <summary>Local time for the file's name and header. The battle itself must not read a clock.</summary>
    protected virtual DateTime LocalTime() => DateTime.UnixEpoch;

    /// <summary>Writes a text file and replaces an existing one. Returns false if that fails.</summary>
    protected virtual bool WriteFile(string path, string text)
    {
        LogicMain.DebugLog_.LogErrorFormat("[E] BattleHistory : no access to files. {0}", [path]);
        return false;
    }

    private string MakeText(DateTime now)
    {
        StringBuilder text = new();
        GameConfig config = GameConfig.Instance;
        DB db = DB.Instance;

        // The invariant culture and the plain line feed keep the text independent of the machine's
        // settings, so that the files of two clients can be compared line by line.
        void Line(string name, object? value) => text.Append(CultureInfo.InvariantCulture, $"** {name} = {value}").Append('\n');

        text.Append(CultureInfo.InvariantCulture, $"* Systemtime={now:yyyy-MM-dd-HH:mm:ss}, {userInfoLog}").Append('\n');
        text.Append(CultureInfo.InvariantCulture, $"* BattleHistoryCount = {historys.Count}").Append('\n');
        Line("Logic version", Version.GetVersion());
        Line("FramePerSec", config.FramePerSec_LowFrame);
        Line("DeltaTimeMsPerOneFrame", config.DeltaTimeMsPerOneFrame_HighFrame);
        Line("DeltaTimePerOneFrame", config.DeltaTimePerOneFrame_LowFrame);
        Line("AbilityTable", db.AbilityTableHash);
        Line("UnitTable", db.UnitTableHash);
        Line("FormationTable", db.FormationTableHash);
        Line("SkillTable", db.SkillTableHash);
        Line("AbilityTable", db.AbilityTableHash);
        Line("CardPortraitTable", db.CardPortraitTableHash);
        Line("MapTable", db.MapTableHash);
        Line("SkillChargeTable", db.SkillChargeTableHash);
        Line("UpgradeTable", db.UpgradeTableHash);
        Line("CardStatusTable", db.CardStatusTableHash);
        Line("StatusInfoTable", db.SlotInfoTableHash);
        Line("ConfigTable", db.ConfigTableHash);
        Line("SacrificeTable", db.SacrificeTableHash);
        Line("SkillConditonTable", db.skillConditonTableHash);
        Line("UpgradeHRTable", db.UpgradeHRTableHash);
        Line("SummonTable", db.SummonTableHash);

        // Sorts a copy, so unitJsonKeys keeps the order in which its keys were added, while the
        // file lists units by number.
        int[] keys = unitJsonKeys.ToArray();
        Array.Sort(keys);
        text.Append(CultureInfo.InvariantCulture, $"** UnitJsonKey {keys.Length} : UnitJsonHash {unitJsonHashs.Count}").Append('\n');
        foreach (int key in keys)
        {
            // A key without a hash is reported, not skipped. With the keys 7 and 3 and a hash only
            // for 3, the file has the hash of unit 3 first and then "Unit 7 = Not Add Dic".
            if (unitJsonHashs.TryGetValue(key, out string? hash))
                text.Append(CultureInfo.InvariantCulture, $"** Unit {key} = Json {hash}").Append('\n');
            else
                text.Append(CultureInfo.InvariantCulture, $"** Unit {key} = Not Add Dic").Append('\n');
        }

        // Events stay in the order of the list. Hashes that nobody has read yet are calculated
        // here, so a long trace makes this the expensive step.
        foreach (BattleHistory history in historys)
            text.Append(history.ToHistoryString()).Append('\n');
        return text.ToString();
    }
}
