namespace Harbour.Game;

/// <summary>Attributes that a unit has for a time, without a buff's row.</summary>
public sealed partial class BuffComponent(CharacterState cs)
{
    public CharacterState thisCs { get; } = cs;

    public void Tick()
    {
    }
}
