using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Covers the screen while a guide explains: nobody strikes meanwhile.</summary>
public sealed class GuideMask : Component
{
    private static bool _maskOpen;

    public static bool IsMaskOpen => _maskOpen;

    protected override void OnEnabled() => _maskOpen = true;

    protected override void OnDisabled() => _maskOpen = false;
}
