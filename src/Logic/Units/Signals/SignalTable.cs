using System;
using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>
/// The actions of a unit and their signals, from the signal file of its model. Subclasses also read the signals for effects and sounds. All
/// units with the same UNIT_ID share the table.
/// </summary>
public class SignalTable
{
    public delegate void Callback(SignalBase s);

    public static readonly string CommonActionFileName = "common";
    public static readonly string SeriesActionSplitter = "_";

    public List<SignalSkill>? signalList_skill = [];
    public List<SignalProjectile>? signalList_projectile = [];
    public List<SignalCustom>? signalList_custom = [];
    public List<SignalActionTimeControl>? signalList_actionTimeControl = [];
    public float chestPositionY;
    public List<ActionBase>? actionList;

    // Several battles on different threads share this table. So the dictionary is filled first and then assigned in one step.
    private Dictionary<string, List<ActionBase>>? seriesActionVariationDic;

    public static string LoadSignalDataString(int unitId, string modelFileName)
    {
        ResourceLoader loader = LogicMain.ResourceLoader;
        return loader.LoadAssetText(loader.GetUnitSignalData(unitId, modelFileName), true);
    }

    public ActionBase? GetActionBaseInfo(string? actionName)
    {
        if (actionList == null)
            return null;
        for (int i = 0; i < actionList.Count; i++)
        {
            ActionBase? action = actionList[i];
            if (action != null && action.actionName == actionName)
                return action;
        }
        return null;
    }

    /// <summary>
    /// Calls back for the signals, one list after the other. Don't change the order of the lists, because the order of signals at the same
    /// frame depends on it.
    /// </summary>
    public virtual void CallbackSignal(string? filterAniName, Callback onCallback)
    {
        Report(signalList_skill, filterAniName, onCallback);
        Report(signalList_projectile, filterAniName, onCallback);
        Report(signalList_custom, filterAniName, onCallback);
        Report(signalList_actionTimeControl, filterAniName, onCallback);
    }

    public virtual void OnLoaded() { }

    protected static void Report<T>(List<T>? signals, string? filterAniName, Callback onCallback)
        where T : SignalBase
    {
        if (signals == null)
            return;
        for (int i = 0; i < signals.Count; i++)
        {
            // Lists in the file can contain null.
            if (signals[i] is { } signal && (string.IsNullOrEmpty(filterAniName) || signal.aniName == filterAniName))
                onCallback(signal);
        }
    }

    /// <summary>Gathers numbered variants such as idle_1 and idle_2 under the name before the number.</summary>
    public void InitSeriesActionListInfo(bool bReset)
    {
        if (!bReset && seriesActionVariationDic != null)
            return;

        Dictionary<string, List<ActionBase>> series = new(StringComparer.Ordinal);
        for (int i = 0; actionList != null && i < actionList.Count; i++)
        {
            if (actionList[i]?.actionName is not { } name)
                continue;
            int split = name.LastIndexOf(SeriesActionSplitter, StringComparison.Ordinal);
            if (split <= 0 || !int.TryParse(name.AsSpan(split + 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out _))
                continue;

            string header = name[..split];
            if (!series.TryGetValue(header, out List<ActionBase>? variants))
                series.Add(header, variants = []);
            variants.Add(actionList[i]);
        }
        seriesActionVariationDic = series;
    }

    /// <summary>Returns one of the variants at random. If there is only one, no random number is drawn.</summary>
    public ActionBase? GetSeriesRandomAction(GameMain? gameMain, string headerActionName)
    {
        if (gameMain == null || FindSeries(headerActionName) is not { } variants)
            return null;
        return variants.Count == 1 ? variants[0] : variants[gameMain.RandomTable_.RandomRange(0, variants.Count)];
    }

    public bool IsInSeriesActionName(string headerActionName, string actionNameToCheck)
    {
        if (FindSeries(headerActionName) is not { } variants)
            return false;
        for (int i = 0; i < variants.Count; i++)
        {
            if (variants[i].actionName == actionNameToCheck)
                return true;
        }
        return false;
    }

    private List<ActionBase>? FindSeries(string headerActionName) => seriesActionVariationDic?.GetValueOrDefault(headerActionName);
}
