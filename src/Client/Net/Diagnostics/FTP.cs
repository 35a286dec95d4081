using System.IO;
using System.Net;

// `WebRequest.Create` is marked as obsolete, but .NET has no other way to create an FTP request.
#pragma warning disable SYSLIB0014

namespace K;

/// <summary>
/// Uploads files to an FTP server, and lists and creates folders there. The game itself does not use this class. Does nothing without a
/// server address or a password. All methods block, so don't call them on the main thread. FTP sends the password as plain text, so use an
/// account without other rights.
/// </summary>
public class FTP
{
    private readonly string host;
    private readonly string user;
    private readonly string pass;
    private readonly int bufferSize = 8192;
    private FtpWebRequest? ftpRequest;
    private FtpWebResponse? ftpResponse;
    private Stream? ftpStream;

    public FTP(string host, string user, string pass)
    {
        this.host = host;
        this.user = user;
        this.pass = pass;
    }

    public bool IsEnabled => !string.IsNullOrEmpty(host) && !string.IsNullOrEmpty(pass);

    public bool upload(string remoteFile, string localFile)
    {
        if (!IsEnabled)
            return false;
        try
        {
            using FileStream file = File.OpenRead(localFile);
            ftpRequest = CreateRequest(remoteFile, WebRequestMethods.Ftp.UploadFile);
            using (ftpStream = ftpRequest.GetRequestStream())
                file.CopyTo(ftpStream, bufferSize);

            // The server reports whether it has stored the file only after the stream is closed.
            using (ftpResponse = (FtpWebResponse)ftpRequest.GetResponse())
                return true;
        }
        catch (Exception e)
        {
            LogError(e.Message);
            return false;
        }
        finally
        {
            Forget();
        }
    }

    public bool existDirectory(string rootDir, string dirName) => Array.IndexOf(directoryListSimple(rootDir), dirName) >= 0;

    /// <summary>The names in a folder, followed by an empty string.</summary>
    public string[] directoryListSimple(string directory)
    {
        if (!IsEnabled)
            return [""];
        string names = "";
        try
        {
            ftpRequest = CreateRequest(directory, WebRequestMethods.Ftp.ListDirectory);
            using (ftpResponse = (FtpWebResponse)ftpRequest.GetResponse())
            using (ftpStream = ftpResponse.GetResponseStream())
            using (StreamReader reader = new(ftpStream))
            {
                while (reader.ReadLine() is { } line)
                    names += line + "|";
            }
        }
        catch (Exception e)
        {
            LogError(e.Message);
        }
        finally
        {
            Forget();
        }
        return names.Split('|');
    }

    public string createDirectoryIfNotExist(string rootDir, string subDir)
    {
        if (!existDirectory(rootDir, subDir))
            createDirectory(rootDir + subDir);
        return rootDir + subDir;
    }

    public void createDirectory(string newDirectory)
    {
        if (!IsEnabled)
            return;
        try
        {
            ftpRequest = CreateRequest(newDirectory, WebRequestMethods.Ftp.MakeDirectory);
            using (ftpResponse = (FtpWebResponse)ftpRequest.GetResponse()) { }
        }
        catch (Exception e)
        {
            LogError(e.Message);
        }
        finally
        {
            Forget();
        }
    }

    private static void LogError(string text) => LogicMain.DebugLog_.LogError(text);

    private FtpWebRequest CreateRequest(string path, string method)
    {
        FtpWebRequest request = (FtpWebRequest)WebRequest.Create(host + "/" + path);
        request.Credentials = new NetworkCredential(user, pass);
        request.UseBinary = true;
        request.UsePassive = true;
        request.KeepAlive = true;
        request.Method = method;
        return request;
    }

    private void Forget()
    {
        ftpRequest = null;
        ftpResponse = null;
        ftpStream = null;
    }
}
