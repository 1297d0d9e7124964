using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wall that opens when its guards are calm.</summary>
public abstract partial class EffectBlock : Component;
