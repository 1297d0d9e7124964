using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Who stands in an area: tells who enters it, and who leaves it.</summary>
internal sealed class Presence(Action<CharacterState> enter, Action<CharacterState> exit)
{
    private readonly List<CharacterState> arrived = [];

    public List<CharacterState> Inside { get; } = [];

    /// <param name="now">Whom the area covers now. May be filled anew meanwhile.</param>
    public void Update(List<CharacterState> now)
    {
        arrived.Clear();
        foreach (var unit in now)
        {
            if (!Inside.Contains(unit))
                arrived.Add(unit);
        }

        Leave(now);
        foreach (var unit in arrived)
        {
            Inside.Add(unit);
            enter(unit);
        }
    }

    /// <summary>The area is gone.</summary>
    public void End() => Leave([]);

    private void Leave(List<CharacterState> staying)
    {
        var left = Inside.FindAll(unit => unit == null || !staying.Contains(unit));
        foreach (var unit in left)
        {
            Inside.Remove(unit);
            if (unit != null)
                exit(unit);
        }
    }
}
