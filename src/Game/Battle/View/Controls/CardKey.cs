using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A card over a fight is chosen by the key that is written on it, the one of a skill: it does what a finger could do there.</summary>
public sealed class CardKey : Component
{
    /// <summary>From 1 on.</summary>
    public int place;

    protected override void OnFrame()
    {
        var (pad, board) = FightTouch.KeyOf(place);
        if ((Input.WentDown(pad) || Input.WentDown(board)) && TextInput.Focused == null && TouchRouter.CanTouch(Object))
            Object.Send("OnClick");
    }
}
