using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two teams fight by themselves.</summary>
public abstract class TeamFightKind : BattleKind
{
    public override bool IsWatched => true;

    public override ScreenParts Parts => ScreenParts.Countdown | ScreenParts.Teams;

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_AbattoirAIReplay>();

    /// <summary>The player may look about: the camera goes as far as the stage does.</summary>
    public override void Complete(SceneUIManager screen)
    {
        const float pace = 0.01f;
        if (Camera.Main is not { } camera)
            return;
        var drag = camera.Object.GetOrAddComponent<GroundDrag>();
        (drag.Handle, drag.Scale) = (screen.Object.Find("ArenaDragCam"), new Vector2(pace));
        drag.SetDragBounds(8.25f, 4, 3.5f, -3.5f, -90);
    }
}

/// <summary>The Gladiators' Stage, also among friends, and fights that are watched again.</summary>
public sealed class GladiatorKind : TeamFightKind
{
    private static bool IsWatchedAgain => ReplaySystem.Instance is { isReplayMode: true };

    public override HeroData?[] LineUp => Global.challengeTeam;

    public override IEnumerable<HeroData?> Expected => IsWatchedAgain
        ? [.. Global.OwnerArenahero?.herolist ?? [], .. Global.EnemyArenahero?.herolist ?? []] : LineUp.Concat(Global.ArenaEnemy);

    public override BasePlayerAI MindOf(CharacterState hero) =>
        IsWatchedAgain ? hero.Object.GetOrAddComponent<ReplayBaseAI>() : base.MindOf(hero);

    public override void Complete(SceneUIManager screen)
    {
        base.Complete(screen);
        if (IsWatchedAgain)
            screen.AddResult<ReplayBattlePanel>(SceneUIManager.Replay);
    }
}

/// <summary>Two saved line-ups of friends.</summary>
public sealed class FriendsKind : TeamFightKind
{
    public override HeroData?[] LineUp => Global.friendTeam;
}
