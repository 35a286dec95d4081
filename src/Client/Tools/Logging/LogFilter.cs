/*
 * Gives each log category its own bit, so a selection fits in one int: SYSTEM | HTTP is 5.
 */
namespace RuneClash.App;

/// <summary>Categories of log lines.</summary>
[Flags]
public enum LogFilter
{
    SYSTEM = 1,
    TCP_PVP = 2,
    HTTP = 4,
    TCP_CHAT = 8,
    RESOURCE = 16,
    TCP_MATCH = 32,
    VELMORA_SDK = 64,
    SOUND = 128,
    SHOP = 256,
    TCP_OBSERVE = 512,
    TCP = 1024,
}
