namespace Harbour.Engine;

/// <summary>The 32 layers that cameras and physics sort by, with their names.</summary>
public static class Layers
{
    private static readonly string?[] Names = Name(
        (0, "Default"), (5, "UI"), (8, "Ground"), (9, "Unit"), (10, "Hero"), (11, "Building"), (12, "Wall"), (14, "BossShow"),
        (15, "herolight"), (16, "Share"), (17, "EndlessTrialWaveEndPanel"), (18, "influence"), (19, "block"), (20, "Entity"),
        (21, "RenderTexture"), (22, "mapCollider"), (23, "Lock Layer"), (24, "GPULoaderLayer"), (25, "DrawPrefabLayer"),
        (26, "GuideLayer"), (27, "WorldFocusLayer"), (28, "Terrain"));

    /// <summary>The number of a layer, or -1 when there is none of that name.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);

    /// <summary>The bits of these layers; unknown names add none.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= Find(name) is >= 0 and var layer ? 1 << layer : 0;
        return mask;
    }

    private static string?[] Name(params ReadOnlySpan<(int Layer, string Name)> named)
    {
        var names = new string?[32];
        foreach (var (layer, name) in named)
            names[layer] = name;
        return names;
    }
}
