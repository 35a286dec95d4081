/*
 * Compares headers and frames of `K.AESCipher` with fixed bytes and reads them back, so any change
 * of the format is noticed. The promised password is static, so the constructor sets it before
 * each test; the ping also needs a session key.
 */
using System.Text;

namespace RuneClash.Tests;

public class EnvelopeTests
{
    /// <summary>
    /// The bytes 16 to 31 have none in common with the promised password, 0 to 15, so mixing up the
    /// two keys changes the frame.
    /// </summary>
    private static readonly byte[] SessionKey = [.. Enumerable.Range(16, 16).Select(i => (byte)i)];

    public EnvelopeTests() => K.AESCipher.SetPromisedPassword([.. Enumerable.Range(0, 16).Select(i => (byte)i)]);

    [Theory]
    [InlineData(0, 54635, 32, true, "8fb38dade4d43c1631e213eb1acf397a")]
    [InlineData(1, 3, 48, false, "fa506390ca4a8edd5a4fe1f1d657dafe")]
    public void A_header_has_exactly_these_bytes(long uid, int type, int size, bool bigEndian, string hex)
    {
        byte[] header = K.AESCipher.MakeHeader(uid, type, size, bigEndian)!;
        Assert.Equal(hex, Convert.ToHexStringLower(header));
        Assert.Equal((type, size, uid), K.AESCipher.ReadHeader(header, bigEndian));
    }

    [Fact]
    public void A_ping_of_a_signed_in_player_has_exactly_these_bytes()
    {
        byte[] frame = K.AESCipher.Pack(7, 255, Encoding.UTF8.GetBytes("""{"_cmdno":255,"_retcode":0,"_now":0}"""), SessionKey, false)!;
        Assert.Equal(
            "f2dd7b54481533dd06f8c86dc077e68321dc24935e9d2212a80a62266857eee33ad0ce5508f919c6d199fcf95c5405a0160044cb5f79bdb9cfbe8bd1c46e38a2",
            Convert.ToHexStringLower(frame)
        );
        Assert.StartsWith("{\"_cmdno\":255", Encoding.UTF8.GetString(K.AESCipher.Unpack(frame, SessionKey)));
    }

    [Fact]
    public void Values_that_do_not_fit_into_the_header_are_refused()
    {
        Assert.Equal(54635, K.AESCipher.TypeOf("login"));
        Assert.Null(K.AESCipher.MakeHeader(0, 65536, 16, true));
        Assert.Null(K.AESCipher.Pack(0, 1, new byte[32752], null, true));
        // Type and length are each one below the values refused above. A refusal is a null result,
        // not an exception.
        Assert.NotNull(K.AESCipher.Pack(0, 65535, new byte[32751], null, true));
    }
}
