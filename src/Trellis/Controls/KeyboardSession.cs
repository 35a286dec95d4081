namespace Trellis;

/// <summary>One stretch of typing into a field: what an on-screen keyboard reports, told by the keys of a desktop.</summary>
public sealed class KeyboardSession
{
    public enum Status
    {
        Visible,

        /// <summary>The submit key.</summary>
        Done,

        /// <summary>Escape.</summary>
        Canceled,

        /// <summary>The player went on elsewhere.</summary>
        LostFocus,
    }

    public Status status { get; set; }

    public bool active => status == Status.Visible;

    public bool done => status == Status.Done;

    public bool wasCanceled => status == Status.Canceled;
}
