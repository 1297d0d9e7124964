using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Waves run against a camp and its towers.</summary>
public sealed class DefenceKind : TeamKind
{
    public override IEnumerable<HeroData?> Expected => Global.Heros(0);

    public override bool HasWard => true;

    public override bool CallsFoes => true;

    public override string? Warning => "jidi";

    /// <summary>The waves' panel takes the place where stars are counted, and told of: both is below it.</summary>
    public override void Complete(SceneUIManager screen)
    {
        if (screen.Object.Find("PanelUIEffects/Tally") is { } tally)
            tally.LocalPosition += new Vector3(88, -94, 0);
        if (screen.Object.GetComponentBelow<StarNews>() is { plate.Object: { } told })
            told.LocalPosition += new Vector3(0, -68, 0);
    }

    public override (bool IsPatrol, bool IsAttack) Orders => (true, true);

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_TowerDefenceAI>();

    public override BasePlayerAI MindOfBoss(SceneObject boss) => boss.GetOrAddComponent<TDBossAI>();

    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) => monster.GetOrAddComponent<TDMonsterAI>();
}
