/*
 * Turns scores and effect texts into .qoa clips and ties the names of effects to those clips.
 * Items lists an item for each source file and one for each mixture that needs a clip of its own;
 * Build then takes one item at a time and tells by its name what to make. The items share no
 * state. What joins them is PathOf: GiveNames points names at paths that other items write, so
 * both sides must form a path alike.
 */
namespace Harbour.Pack;

/// <summary>Renders music and effects, and gives them the names by which the game plays them.</summary>
public sealed class SoundStep : PackStep
{
    private const string MusicFolder = "sounds/music";
    private const string EffectFolder = "sounds/effects";

    /// <summary>Begins the folders of each language. Nothing here is spoken, so they all share one rendering.</summary>
    private static readonly string[] Languages = ["", "E", "Y", "A", "P"];

    public override string Name => "Sound";

    public override IEnumerable<PackItem> Items(PackSources sources)
    {
        // Music takes longest, so it goes first.
        var files = sources.Files(MusicFolder, "*.score").Concat(sources.Files(EffectFolder, "*.sfx"));
        // Mixtures come from the file of names, so without it there are just the files to render.
        if (!sources.Exists(SoundNames.File))
            return files.Select(file => new PackItem(file));
        // This reading serves to find the mixtures; the mistakes in it are left for GiveNames,
        // which reads the same text again and reports them.
        var names = SoundNames.Read(sources.Text(SoundNames.File), effect => sources.Exists(FileOf(effect)));
        // Several names may share one mixture, which still needs rendering just once.
        var mixes = names.Mixes.Values.Where(mix => !IsPlain(mix)).DistinctBy(mix => mix.Name);
        return files.Append(SoundNames.File).Select(file => new PackItem(file))
            .Concat(mixes.Select(mix => new PackItem(mix.Name, mix.Text)));
    }

    public override void Build(PackItem item, PackBench bench)
    {
        // A mixture has no file, so it reaches the last branch, where its text comes from the
        // item's recipe instead of the bench.
        if (item.Name == SoundNames.File)
            GiveNames(bench);
        else if (item.Name.EndsWith(".score", StringComparison.Ordinal))
            MakeMusic(item.Name, bench);
        else if (item.Name.EndsWith(".sfx", StringComparison.Ordinal))
            MakeEffect(Path.GetFileNameWithoutExtension(item.Name), item.Name, bench.Text(item.Name), bench);
        else
            MakeEffect(item.Name, item.Name, item.Recipe, bench);
    }

    private static string FileOf(string effect) => $"{EffectFolder}/{effect}.sfx";

    /// <summary>
    /// For "bell" this gives Sound/Effects/bell, whether the clip is being written or named.
    /// </summary>
    private static string PathOf(string effect) => $"Sound/Effects/{effect}";

    /// <summary>A single effect as it is needs no clip of its own.</summary>
    private static bool IsPlain(SoundMix mix) => mix.Effects.Count == 1 && mix.Name == SoundMix.Plain(mix.Effects[0]);

    private static void MakeMusic(string file, PackBench bench)
    {
        // A score can draw on others by bare name: "theme" is looked up as
        // sounds/music/theme.score, and the path goes back along with the text.
        var score = Score.Read(file, bench.Text(file), other => ($"{MusicFolder}/{other}.score", bench.Text($"{MusicFolder}/{other}.score")));
        var performance = new Performance(file, score);
        // A rule may be broken repeatedly with the same line and remark; Distinct reports that
        // once.
        foreach (var (line, remark) in HarmonyRules.Broken(performance).Distinct())
            bench.Mistake(file, line, remark);
        var sound = Music.Render(performance);
        foreach (var broken in SoundRules.BrokenByMusic(sound, score["loud"], score.Loops))
            bench.Mistake(file, 0, broken);

        var path = "Sound/BGM/" + Path.GetFileNameWithoutExtension(file);
        bench.Write(path, ".qoa", Qoa.Write(sound, mono: false));
        // The clip is written once and each further language gets a name for it: "E" makes
        // ESound/BGM/theme lead to Sound/BGM/theme.
        foreach (var language in Languages[1..])
            bench.Name(language + path, path);
    }

    private static void MakeEffect(string name, string file, string text, PackBench bench)
    {
        var effect = SoundEffect.Read(name, file, text, other => (FileOf(other), bench.Text(FileOf(other))));
        var sound = effect.Render();
        foreach (var broken in SoundRules.BrokenByEffect(sound, effect.Loudness, effect.Loops))
            bench.Mistake(file, 0, broken);
        bench.Write(PathOf(name), ".qoa", Qoa.Write(sound, effect.IsMono));
    }

    private static void GiveNames(PackBench bench)
    {
        var names = SoundNames.Read(bench.Text(SoundNames.File), effect => bench.Exists(FileOf(effect)));
        foreach (var mistake in names.Mistakes)
            bench.Mistake(mistake.File, mistake.Line, mistake.Message);
        CheckFighters(names, bench);
        // Names that share a mixture lead to the same clip, and so does each of them in every
        // language.
        foreach (var (name, mix) in names.Mixes)
            foreach (var language in Languages)
                bench.Name(language + name, PathOf(mix.Name));
    }

    /// <summary>Whoever fights is heard in each movement, when striking and when struck.</summary>
    private static void CheckFighters(SoundNames names, PackBench bench)
    {
        foreach (var file in bench.Files("units/kit", "casts-*.txt"))
        {
            SoundText.Read(file, bench.Text(file), (line, words) =>
            {
                // "clip guard-slash" gives the unit "guard" and the movement "slash". Other lines,
                // and clips without exactly one hyphen, are passed over without a mistake.
                if (words is not ["clip", var clip, ..] || clip.Split('-') is not [var unit, var movement])
                    return;
                // For guard-slash the names must hold Sound/guard/slash, Sound/guard/Hit and
                // Sound/guard/struck, spelled with these very capitals.
                foreach (var sound in (string[])[movement, "Hit", "struck"])
                {
                    if (!names.Mixes.ContainsKey($"Sound/{unit}/{sound}"))
                        bench.Mistake(file, line, $"{unit} is silent: {SoundNames.File} has no Sound/{unit}/{sound}");
                }
            });
        }
    }
}
