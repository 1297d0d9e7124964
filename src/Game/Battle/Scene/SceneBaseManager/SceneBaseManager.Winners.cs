using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who has won, and how they are seen.
public partial class SceneBaseManager
{
    /// <summary>Who stands and cheers, also whoever was only called for a moment.</summary>
    internal CharacterState[] Winners() =>
        [.. players.Union(friendly.Where(static unit => unit != null && unit.CharData is HeroData)).Union(players.Where(static hero => hero != null).Select(static hero => hero.Summon).OfType<CharacterState>())
            .Union(GetComponent<Bodies>().Alive()?.Called ?? [])
            .Where(static hero => hero.IsStanding() && hero.Object.ActiveInTree)];

    /// <summary>People of the task, who stand in the row with them.</summary>
    internal IEnumerable<SceneObject> Helpers => npcList.Values.Where(static person => person != null && person.ActiveInTree && person.GetComponent<CharacterState>() == null);

    /// <summary>A level is won: whoever fell in it gets up to be there, the player's own hero first of all.</summary>
    protected virtual void RaiseFallen() { }

    /// <summary>They cheer towards the player, who looks them in the face.</summary>
    public void PlayersPlayVictoryMov()
    {
        var camera = ThirdCamera.instance.Alive();
        if (camera != null)
            camera.LookAhead();
        GetComponent<LastBlow>().Alive()?.End(); // who came out of him there takes their place, too
        var winners = Winners();
        FadeAll();
        ShowArrow(false);
        foreach (var hero in winners)
        {
            if (camera != null)
                hero.Object.Rotation = Maths.LookRotation(-camera.IntoPicture, Vector3.UnitY);
            hero.pm?.VictoryMovement();
        }

        if (camera == null)
            return;
        if (risen != null)
            risen.Object.Rotation = Maths.LookRotation(-camera.IntoPicture, Vector3.UnitY);
        // The hero may have fallen with the last foe: then somebody is shown who stands.
        var own = CharacterManager.playerCS.Alive() is { isDie: false } steered ? steered : winners.FirstOrDefault();
        if (own == null)
            return;
        camera.Turn(own.Object);
        var (front, middle, places) = GetComponent<Bodies>().Alive()?.LineUp(own, winners, npcList.Values, camera.IntoPicture) ?? (own.Object.Position, default, 1);
        camera.Praise(own, places, front, middle);
    }

    private void CheerOn()
    {
        foreach (var hero in Winners())
            hero.pm?.VictoryMovement();
    }
}
