/*
 * Ties each layer's name to its number, so that other code needn't repeat the text. Numbers are
 * looked up from the names once, when the class is initialised, and stay as they are;
 * MainCameraLayer builds its bits from the names at each call.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The layers that scene objects are sorted by: their names, and their numbers or -1.</summary>
public static class LayerDefine
{
    /// <summary>
    /// Not among the names in MainCameraLayer, unlike Terrain: what lies on this layer isn't
    /// covered by that mask.
    /// </summary>
    public const string BackGroundLayerName = "Ground";
    public const string WidgetLayerName = "UI";
    /// <summary>
    /// The text, not the constant's name, is what gets looked up, so it must match the engine's
    /// layer exactly, here and below.
    /// </summary>
    public const string MapLayerName = "influence";
    public const string BlockLayerName = "block";
    public const string EntityLayerName = "Entity";
    public const string RendTextureLayerName = "RenderTexture";
    public const string BuildingLayerName = "Building";
    public const string MapColliderName = "mapCollider";
    public const string DefaultLayerName = "Default";
    public const string LockLayerName = "Lock Layer";
    public const string GPULoaderLayerName = "GPULoaderLayer";
    public const string DrawPrefabLayerName = "DrawPrefabLayer";
    public const string GuideLayerName = "GuideLayer";
    public const string TerrainLayerName = "Terrain";
    public const string WorldFocusLayerName = "WorldFocusLayer";

    /// <summary>
    /// Check for -1 before shifting by such a number: C# uses only the low five bits of the count,
    /// so 1 &lt;&lt; -1 sets bit 31 rather than none.
    /// </summary>
    public static readonly int BackGroundLayer = Layers.Find(BackGroundLayerName);
    public static readonly int MapLayer = Layers.Find(MapLayerName);
    public static readonly int BlockLayer = Layers.Find(BlockLayerName);
    public static readonly int EntityLayer = Layers.Find(EntityLayerName);
    public static readonly int BuildingLayer = Layers.Find(BuildingLayerName);
    /// <summary>
    /// The number, in spite of its name; the text is MapColliderName.
    /// </summary>
    public static readonly int MapCollider = Layers.Find(MapColliderName);
    public static readonly int DefaultLayer = Layers.Find(DefaultLayerName);
    public static readonly int WidgetLayer = Layers.Find(WidgetLayerName);
    public static readonly int RenderTextureLayer = Layers.Find(RendTextureLayerName);
    public static readonly int LockLayer = Layers.Find(LockLayerName);
    public static readonly int GPULoaderLayer = Layers.Find(GPULoaderLayerName);
    public static readonly int DrawPrefabLayer = Layers.Find(DrawPrefabLayerName);
    public static readonly int GuideLayer = Layers.Find(GuideLayerName);
    public static readonly int TerrainLayer = Layers.Find(TerrainLayerName);
    /// <summary>
    /// A further layer needs its name and its number here, and a place in MainCameraLayer only if
    /// the main camera is to draw it.
    /// </summary>
    public static readonly int WorldFocusLayer = Layers.Find(WorldFocusLayerName);

    /// <summary>What the main camera draws, as bits.</summary>
    public static int MainCameraLayer => Layers.Mask(
        MapLayerName, BlockLayerName, EntityLayerName, BuildingLayerName, MapColliderName, DefaultLayerName, TerrainLayerName);
}
