using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A pet that follows its hero.</summary>
public partial class Pet_AI : Component;
