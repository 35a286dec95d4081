/*
 * Holds one numeric channel code for each of five outside services as compile-time constants; no
 * two classes share a value.
 */
namespace VelmoraS;

public static class Google
{
    public const int CHANNEL_CODE = 5;
}

public static class GameCenter
{
    public const int CHANNEL_CODE = 6;
}

public static class Facebook
{
    public const int CHANNEL_CODE = 1;
}

public static class Twitter
{
    public const int CHANNEL_CODE = 12;
}

public static class SignInWithApple
{
    public const int CHANNEL_CODE = 26;
}
