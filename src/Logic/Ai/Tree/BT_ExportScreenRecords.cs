// Each class holds the values of one type of node in the scripts of tutorials, trainings and card previews. These nodes derive from
// BT_ScreenNode.
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// The override of CreateBT is what makes this type of node usable: the base method has no case for
/// Audio and would throw an InvalidOperationException. The same holds for the other record classes
/// below.
/// </summary>
public sealed class BT_ExportAudioData : BT_ExportData
{
    /// <summary>
    /// This is 0 if it is not set, which is neither BG nor Sfx.
    /// </summary>
    public BT_AudioType audioType;
    public string filePath = "";

    public override BT_Component CreateBT() => new BT_Audio(this);
}

/// <summary>
/// Declares the same two fields as BT_ExportTutorialScriptData. The records differ in the node that
/// CreateBT makes, so they can't stand in for each other.
/// </summary>
public sealed class BT_ExportDialogueData : BT_ExportData
{
    public bool visible;
    public int id;

    public override BT_Component CreateBT() => new BT_Dialogue(this);
}

/// <summary>
/// One record serves for all values of BT_VisibleTypes, from a prefab to a guide indicator. The
/// fields are shared between them, and nothing here marks which field belongs to which type, so
/// check BT_Visible before you change one.
/// </summary>
public sealed class BT_ExportVisibleData : BT_ExportData
{
    public BT_VisibleTypes type;
    public string objectName = "";
    public string prefabPath = "";
    public string objectName2 = "";
    public string prefabPath2 = "";
    public bool visible;
    public int guideTime;
    public string guideStr = "";
    public bool guideSuccess;
    public Vector3 guidePos;
    public int intParam1;
    public int intParam2;
    public int intParam3;
    public string stringParam1 = "";

    public override BT_Component CreateBT() => new BT_Visible(this);
}

public sealed class BT_ExportFxData : BT_ExportData
{
    public string objectName = "";
    public string prefabPath = "";
    public bool followObject;
    public Vector3 offset;
    public Vector3 rot;

    public override BT_Component CreateBT() => new BT_Fx(this);
}

public sealed class BT_ExportSpeechBubbleData : BT_ExportData
{
    public BT_SpeechBubbleTargetTypes targetType;
    public string objectName = "";
    public string stringKey = "";

    public override BT_Component CreateBT() => new BT_SpeechBubble(this);
}

public sealed class BT_ExportTutorialFinishData : BT_ExportData
{
    /// <summary>
    /// False by default, so a successful finish has to be set explicitly.
    /// BT_ExportGoalClearData.success works the same way.
    /// </summary>
    public bool success;

    public override BT_Component CreateBT() => new BT_TutorialFinish(this);
}

public sealed class BT_ExportForceFinishData : BT_ExportData
{
    public enumGameResult result;

    public override BT_Component CreateBT() => new BT_ForceFinish(this);
}

public sealed class BT_ExportGoalClearData : BT_ExportData
{
    public bool success;

    public override BT_Component CreateBT() => new BT_GoalClear(this);
}

public sealed class BT_ExportPostEffectData : BT_ExportData
{
    public BT_PostEffectTypes type;
    public float param1;
    public float param2;
    public float param3;
    public int intParam1;
    public bool restore;

    public override BT_Component CreateBT() => new BT_PostEffect(this);
}

/// <summary>
/// Each record creates lists of its own, so no two records share one by default, and a list that
/// nothing fills is empty and not null. Nothing here ties the lengths of the lists together.
/// </summary>
public sealed class BT_ExportHighlightData : BT_ExportData
{
    public bool visible;
    public List<string> nameList = new();
    public List<int> slotList = new();
    public List<int> inContainerList = new();
    public List<string> deleteComponentList = new();
    public List<string> texNameList = new();
    public List<Vector2> addValueSize = new();
    public float duration;
    public bool fixWidget;
    public bool edge;

    public override BT_Component CreateBT() => new BT_Highlight(this);
}

public sealed class BT_ExportFingerData : BT_ExportData
{
    public bool visible;
    /// <summary>
    /// A plain int and not an enum, so the compiler can't catch a wrong value. The same goes for
    /// the type in BT_ExportFindOutGameObjectData and the status in BT_ExportTutorialHRInfoData.
    /// </summary>
    public int type;
    public float angle;
    public float duration;
    /// <summary>
    /// A coordinate that was not set is 0, too, so the record alone can't tell a missing value from
    /// a real 0.
    /// </summary>
    public float fromX;
    public float fromY;
    public float toX;
    public float toY;
    public string objectName = "";
    public string toObjectName = "";
    public float offsetX;
    public float offsetY;
    public float distX;
    public float distY;

    public override BT_Component CreateBT() => new BT_Finger(this);
}

public sealed class BT_ExportTutorialTextData : BT_ExportData
{
    public bool visible;
    public string text = "";
    public int fontSize;
    public bool bg;
    public int anchor;
    public float x;
    public float y;
    public string objectName = "";
    public float offsetX;
    public float offsetY;

    public override BT_Component CreateBT() => new BT_TutorialText(this);
}

public sealed class BT_ExportActionUIData : BT_ExportData
{
    public BT_ActionUITypes action;
    public string objectName = "";
    public string objectName2 = "";
    public int index;

    public override BT_Component CreateBT() => new BT_ActionUI(this);
}

public sealed class BT_ExportToastData : BT_ExportData
{
    public BT_ToastType toastType;
    public string msgKey = "";
    public float duration;
    public bool touch;
    /// <summary>
    /// False by default: a record that sets only the type and the message key holds false here.
    /// </summary>
    public bool on;

    public override BT_Component CreateBT() => new BT_Toast(this);
}

public sealed class BT_ExportOnlyInputData : BT_ExportData
{
    public bool useOnlyInput;
    public List<string> nameList = new();
    public List<int> slotList = new();
    public List<int> inContainerList = new();
    public List<bool> includeChildList = new();
    public List<string> funcList = new();

    public override BT_Component CreateBT() => new BT_OnlyInput(this);
}

/// <summary>
/// Has no values of its own, but the class is still needed, because a plain BT_ExportData of the
/// type DialogueEnd would throw in CreateBT.
/// </summary>
public sealed class BT_ExportDialogueEndData : BT_ExportData
{
    public override BT_Component CreateBT() => new BT_DialogueEnd(this);
}

public sealed class BT_ExportDummyDeckUIData : BT_ExportData
{
    public bool restore;
    public int hrid;
    /// <summary>
    /// One string and not a list, unlike the lists in BT_ExportHighlightData. The record does not
    /// split or check it, but hands itself to BT_DummyDeckUI as it is.
    /// </summary>
    public string cardIDs = "";
    public enumCardColor mapColor;

    public override BT_Component CreateBT() => new BT_DummyDeckUI(this);
}

public sealed class BT_ExportFindOutGameObjectData : BT_ExportData
{
    public int type;
    public string name = "";
    public int id;

    public override BT_Component CreateBT() => new BT_FindOutGameObject(this);
}

public sealed class BT_ExportPositionData : BT_ExportData
{
    public string objectName = "";
    /// <summary>
    /// Held as text, so the type does not ensure that it is a number. Only X and Z have a field,
    /// and there is none for Y.
    /// </summary>
    public string floatStringX = "";
    public string floatStringZ = "";

    public override BT_Component CreateBT() => new BT_Position(this);
}

public sealed class BT_ExportTutorialScriptData : BT_ExportData
{
    public int id;
    public bool visible;

    public override BT_Component CreateBT() => new BT_TutorialScript(this);
}

public sealed class BT_ExportTutorialHRInfoData : BT_ExportData
{
    public int status;
    public string strValue = "";

    public override BT_Component CreateBT() => new BT_TutorialHRInfo(this);
}
