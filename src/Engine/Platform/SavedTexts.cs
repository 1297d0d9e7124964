using System.Text.Json;

namespace Harbour.Engine;

/// <summary>Texts by name in one file, which is replaced whole at each change. Without a file they live in memory only.</summary>
internal sealed class SavedTexts
{
    private readonly string? file;
    private readonly bool isPrivate;
    private readonly Dictionary<string, string> values = [];

    /// <summary>Reads what an earlier game left there. A private file can be read by its owner alone.</summary>
    public SavedTexts(string? file, bool isPrivate = false)
    {
        (this.file, this.isPrivate) = (file, isPrivate);
        if (!File.Exists(file))
            return;
        try
        {
            values = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file)) ?? [];
        }
        catch (JsonException exception)
        {
            // Whoever can mend it finds the old one beside the new.
            File.Move(file, file + ".damaged", overwrite: true);
            Log.Warning($"{Path.GetFileName(file)} is damaged, was put aside and starts anew: {exception.Message}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(file)} can't be read and starts anew: {exception.Message}");
        }
    }

    public string? Get(string key) => values.GetValueOrDefault(key);

    public void Set(string key, string value)
    {
        if (values.GetValueOrDefault(key) == value)
            return;
        values[key] = value;
        Save();
    }

    public void Delete(string key)
    {
        if (values.Remove(key))
            Save();
    }

    public void DeleteAll()
    {
        values.Clear();
        Save();
    }

    /// <summary>A crash never leaves half a file, and a second game that saves at the same time has a draft of its own.</summary>
    private void Save()
    {
        if (file is null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            var next = $"{file}.{Environment.ProcessId}.new";
            File.Delete(next);
            using (var stream = new FileStream(next, OptionsOf(isPrivate)))
                JsonSerializer.Serialize(stream, values);
            File.Move(next, file, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(file)} can't be saved: {exception.Message}");
        }
    }

    private static FileStreamOptions OptionsOf(bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
