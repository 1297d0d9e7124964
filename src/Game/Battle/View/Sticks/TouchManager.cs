using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells what the fingers on the screen are busy with.</summary>
public static class TouchManager
{
    /// <summary>One holds a button of the battle: neither the camera nor the field below shall listen to it.</summary>
    public static bool InFightTouch => FightTouch._instance.Alive() is { } controls && controls.InToutching();
}
