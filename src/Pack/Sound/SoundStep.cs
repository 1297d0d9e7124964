namespace Harbour.Pack;

/// <summary>Renders music and effects, and gives them the names by which the game plays them.</summary>
public sealed class SoundStep : PackStep
{
    private const string MusicFolder = "sounds/music";
    private const string EffectFolder = "sounds/effects";

    public override string Name => "Sound";

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files(MusicFolder, "*.score").Concat(sources.Files(EffectFolder, "*.sfx")).Select(file => new PackItem(file));

    public override void Build(PackItem item, PackBench bench)
    {
        if (item.Name.EndsWith(".score", StringComparison.Ordinal))
            MakeMusic(item.Name, bench);
        else
            MakeEffect(item.Name, bench);
    }

    private static void MakeMusic(string file, PackBench bench)
    {
        var score = Score.Read(file, bench.Text(file));
        var performance = new Performance(file, score);
        foreach (var (line, remark) in HarmonyRules.Broken(performance).Distinct())
            bench.Mistake(file, line, remark);
        var sound = Music.Render(performance);
        foreach (var broken in SoundRules.BrokenByMusic(sound, score["loud"], score.Loops))
            bench.Mistake(file, 0, broken);
        bench.Write("Sound/BGM/" + Path.GetFileNameWithoutExtension(file), ".qoa", Qoa.Write(sound, mono: false));
    }

    private static void MakeEffect(string file, PackBench bench)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        var effect = Effect.Read(name, file, bench.Text(file), other => ($"{EffectFolder}/{other}.sfx", bench.Text($"{EffectFolder}/{other}.sfx")));
        var sound = effect.Render();
        foreach (var broken in SoundRules.BrokenByEffect(sound, effect.Loudness, effect.Loops))
            bench.Mistake(file, 0, broken);
        bench.Write("Sound/Effects/" + name, ".qoa", Qoa.Write(sound, effect.IsMono));
    }
}
