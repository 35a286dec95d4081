using Gantry;

namespace RuneClash.Ui;

/// <summary>Greys out all that is on and below its object, and gives it back its colours.</summary>
public partial class GrayButtonController : Component
{
    /// <param name="applyCollider">Also whether it takes touches.</param>
    public void SetTrigger(bool isGray, bool applyCollider) { }

    /// <summary>After parts came or went.</summary>
    public void RefreshCache() { }
}
