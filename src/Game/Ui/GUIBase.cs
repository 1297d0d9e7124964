using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Base of every panel.</summary>
public partial class GUIBase : Component;
