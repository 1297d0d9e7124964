using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The bar of a boss's health.</summary>
public abstract partial class BossBlood : Component;
