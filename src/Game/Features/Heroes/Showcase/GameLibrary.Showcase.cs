using Harbour.Engine;

namespace Harbour.Game;

// The stage on which heroes are shown.
public partial class GameLibrary
{
    /// <summary>A model may show its entrance: the stage of the hero pages asks for it, or there is none.</summary>
    public static bool IsAppeared() => HeroPosEmbattle.instance.Alive() is not { } stage || stage.type == AnimType.Appeared;
}
