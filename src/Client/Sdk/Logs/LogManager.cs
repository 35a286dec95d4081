namespace Orvick;

public partial class VelmoraSDK
{
    /// <summary>Sends the game's log to the publisher.</summary>
    public class LogManager
    {
    }
}
