using Gantry;
using Trellis;

namespace RuneClash.Ui;

/// <summary>Leads the battle's camera round three views: near, whole field, from above. The face that is shown tells the next one.</summary>
public partial class ZoomBtn : Component
{
    public enum enumZoomType { None, ZoomIn, ZoomOut, TopView }

    public SceneObject? zoomIn_Btn, zoomOut_Btn, topView_Btn;
    public BoxArea?[] colliders = [];

    private bool isLock;

    /// <summary>Takes no touches.</summary>
    public bool IsLock
    {
        get => isLock;
        set
        {
            isLock = value;
            foreach (BoxArea? area in colliders)
                if (area.IsAlive())
                    area.Enabled = !value;
        }
    }

    public void OnZoomInImmdiatly() { }

    public void OnZoomOutImmdiatly() { }

    public void OnTopViewImmdiatly() { }
}
