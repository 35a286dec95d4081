/*
 * Reads the pictures and fonts of the content folder and reports to the shared ContentCheck what
 * can't be used. Run first passes the files under art/ through FaultOf, which returns at most one
 * fault per file, then looks for clashing names, and finally calls CheckFonts. CheckFonts compares
 * the faces listed in the JSON files with the font files, then opens each font file.
 */
using System.IO;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Gantry;
using RuneClash.ContentTool.Art;
using SkiaSharp;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks that all pictures and fonts can be read, including each path and gradient of a drawing, that no two pictures of a folder have the
/// same name, and that the fonts named in <c>fonts/*.json</c> exist.
/// </summary>
internal sealed partial class PictureCheck(ContentCheck check, string contentFolder)
{
    /// <summary>
    /// Lower case, because Run lowers a file's extension before it looks here. Files with these
    /// extensions are collected only so that FaultOf can report them; other unknown files are
    /// passed over.
    /// </summary>
    private static readonly string[] UnsupportedExtensions = [".jpg", ".jpeg", ".webp", ".gif", ".bmp"];

    public void Run()
    {
        string art = Path.Combine(contentFolder, "art");
        string[] files = Directory.Exists(art)
            ?
            [
                .. Directory
                    .GetFiles(art, "*", SearchOption.AllDirectories)
                    .Where(file =>
                        ArtSprite.IsPictureFile(file) || UnsupportedExtensions.Contains(Path.GetExtension(file).ToLowerInvariant())
                    )
                    .Order(StringComparer.Ordinal),
            ]
            : [];
        // The faults are found on all cores, but reported in the order of the files.
        foreach (ContentFault? fault in files.AsParallel().AsOrdered().Select(FaultOf).ToArray())
            if (fault != null)
                check.Add(fault);
        // The key is the full path without its extension, so only files in one folder can clash.
        // For hero.png and hero.svg, the ordinal order puts hero.png first, and hero.svg is
        // reported.
        foreach (IGrouping<string?, string> same in files.Where(ArtSprite.IsPictureFile).GroupBy(file => Path.ChangeExtension(file, null)))
        foreach (string second in same.Skip(1))
            check.Add(new ContentFault(second, $"{Path.GetFileName(same.First())} has the same name; remove one of them"));
        CheckFonts();
    }

    /// <summary>A gradient, mask or other element that an attribute names, as in <c>fill="url(#gold)"</c>.</summary>
    [GeneratedRegex("""url\(\s*['"]?#([^'")]+)""")]
    private static partial Regex Reference();

    /// <summary>
    /// Runs on several threads at once, so it returns its fault and leaves adding it to Run.
    /// </summary>
    private static ContentFault? FaultOf(string file)
    {
        try
        {
            if (!ArtSprite.IsPictureFile(file))
                return new ContentFault(file, "is ignored: pictures must be .svg or .png");
            // The result is dropped: this call matters only for the ContentFault it throws when it
            // rejects the picture.
            ArtSprite.Read(file);
            if (!Path.GetExtension(file).Equals(".svg", StringComparison.OrdinalIgnoreCase))
                return null;
            using XmlReader reader = XmlReader.Create(file, new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore });
            // SetLineInfo keeps the line numbers that the faults below report. The reader skips a
            // DOCTYPE, which default settings would reject with an XmlException.
            XElement[] elements = [.. XDocument.Load(reader, LoadOptions.SetLineInfo).Descendants()];
            string[] ids = [.. elements.Attributes("id").Select(static id => id.Value)];
            // Looks at all attributes, so a reference inside style counts too. From "url(#gold)"
            // the pattern takes "gold", which must match an id exactly, including case.
            foreach (XElement element in elements)
            foreach (
                string id in element
                    .Attributes()
                    .SelectMany(static own => Reference().Matches(own.Value))
                    .Select(own => own.Groups[1].Value)
            )
                if (!ids.Contains(id))
                    return new ContentFault(
                        file,
                        ((IXmlLineInfo)element).LineNumber,
                        $"nothing has the id '{id}', so this would not be drawn{Nearest.Hint(id, ids)}"
                    );
            // Compares the local name, because the elements of an SVG usually carry its namespace.
            foreach (XElement path in elements.Where(element => element.Name.LocalName == "path"))
            {
                using SKPath? drawn = SKPath.ParseSvgPathData((string?)path.Attribute("d") ?? "");
                if (drawn == null)
                    return new ContentFault(file, ((IXmlLineInfo)path).LineNumber, "this path can't be read");
            }
            return null;
        }
        catch (ContentFault fault)
        {
            return fault;
        }
        catch (XmlException error)
        {
            return new ContentFault(file, error.LineNumber, error.Message);
        }
    }

    private void CheckFonts()
    {
        foreach (string file in check.FilesOf("fonts", "*.json"))
        {
            if (check.ReadDocument(file)?["UiFont"]?["faces"] is not { } faces)
                continue;
            foreach (DocNode face in faces.Items)
            {
                string[] fonts = [.. check.FilesOf("fonts", "*.?tf")];
                // Paths from FilesOf start with the folder, so a face must be written as
                // "fonts/Title" to match fonts/Title.ttf. The pattern "*.?tf" finds both .ttf and
                // .otf.
                string? font = fonts.FirstOrDefault(own => Path.ChangeExtension(own, null) == face.Text);
                if (font == null)
                    check.Add(
                        file,
                        face.Line,
                        "faces",
                        face.Text,
                        "there is no such font in fonts/" + Nearest.Hint(face.Text, fonts.Select(own => Path.ChangeExtension(own, null)!))
                    );
            }
        }
        // Covers fonts that no face names, too.
        foreach (string font in check.FilesOf("fonts", "*.?tf"))
        {
            using SKTypeface? typeface = SKTypeface.FromFile(Path.Combine(contentFolder, font));
            if (typeface == null || typeface.GlyphCount == 0)
                check.Add(font, 0, "", "", "can't be read as a font");
        }
    }
}
