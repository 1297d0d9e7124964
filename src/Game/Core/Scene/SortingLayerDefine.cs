namespace Harbour.Game;

/// <summary>The layers in which flat pictures of a scene are drawn, from back to front.</summary>
public static class SortingLayerDefine
{
    public const string SORTING_LAYER_BACKGROUND = "BACKGROUND";
    public const string SORTING_LAYER_MIDROUND = "MIDDLE";
    public const string SORTING_LAYER_FOREGROUND = "FOREGROUND";
    public const string SORTING_LAYER_SHADE = "SHADE";
}
