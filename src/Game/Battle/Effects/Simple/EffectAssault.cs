using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Marks templates of assaults.</summary>
public sealed class EffectAssault : Component;
