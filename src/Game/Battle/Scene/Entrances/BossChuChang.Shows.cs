using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The ways in which a boss is shown: by a camera that rushes up to it, by the camera that it brings along, by an effect.
public partial class BossChuChang
{
    private const int UnitSound = 4;
    private const float UsualDistance = 2.5f, FaceWithoutMesh = 0.3f;
    private const float RushSeconds = 0.5f, GuildRushSeconds = 3.1f, Push = 0.05f;

    /// <summary>The name is up so long before the end of a boss's own movement or effect.</summary>
    private const float NameSeconds = 3.5f;
    private const string BossSounds = "BOSS/Boss_";

    /// <summary>Whose eyes lie behind a muzzle is looked at from so far above it.</summary>
    private const string Cannon = "boss_038";
    private const float OverMuzzle = 1.1f;

    /// <summary>If the level's row doesn't say how high the camera is, it is so far below the face: they duck as they strike, and the name mustn't lie on their eyes.</summary>
    private const float BelowFace = 0.28f, Lowest = 0.3f;

    private static readonly Curve Even = Curve.Straight((0, 0), (1, 1));
    private static readonly Curve EaseIn = new(new CurveKey(0, 0), new CurveKey(1, 1, 2));

    private readonly List<(SceneObject Object, int Layer)> shown = [];

    /// <summary>How long the camera still creeps on, and the name with it.</summary>
    private float BossAniTime = 3;

    /// <summary>How long the boss's own movement takes; 0 when it simply strikes.</summary>
    private float m_BossTime;
    private Camera? mCamera;

    /// <summary>Puts a boss onto the layer that the shows' cameras see.</summary>
    private void ChangeBossLayer(SceneObject boss)
    {
        foreach (var model in boss.GetComponentsBelow<ModelRenderer>(withInactive: true))
        {
            shown.Add((model.Object, model.Object.Layer));
            model.Object.Layer = ShowLayer;
        }
    }

    /// <summary>A camera rushes up to the boss's face as soon as it stands there.</summary>
    private void PlayEntranceAnimation() => Call(boss =>
    {
        HideHero();
        SetUICameraDepthAndCullingMask();
        if (StoryRules.IsStory)
        {
            var way = PresentWhole(boss);
            if (IsQuick)
            {
                BossAniTime = MustDance ? LongSeconds : Math.Clamp((act?.Length ?? 0) - QuickRush, QuickSeconds, LongSeconds);
                AddBossName();
            }

            Move(mCamera!.Object, way, IsQuick ? QuickRush : RushSeconds, EaseOut, () => SwitchSlowAnimation(boss));
            return;
        }

        var look = Present(boss);
        var range = mCurSceneNode?.camera_Range ?? 0;
        if (range == 0)
        {
            SwitchSlowAnimation(boss);
            return;
        }

        var comesLater = mCurSceneNode!.tweenObj;
        if (comesLater)
            boss.Object.Active = false;
        Move(mCamera!.Object, look * range, RushSeconds, Even, () =>
        {
            if (boss != null && comesLater)
                boss.Object.Active = true;
            SwitchSlowAnimation(boss);
        });
    });

    /// <summary>Shows a boss that stands there already, without its name.</summary>
    private void ShowGuildBoss(CharacterState boss)
    {
        ChangeBossLayer(boss.Object);
        var way = Present(boss);
        var range = mCurSceneNode?.camera_Range ?? 0;
        if (range == 0)
        {
            StopAni();
            return;
        }

        boss.pm.Alive()?.PlayInitAnimator();
        Move(mCamera!.Object, way * range, GuildRushSeconds, Even, StopAni);
    }

    /// <summary>The boss moves, its name comes up, and the camera creeps on until the fight begins.</summary>
    private void SwitchSlowAnimation(CharacterState? boss)
    {
        if (boss == null || mCamera == null)
        {
            EndShow();
            return;
        }

        m_BossTime = mCurSceneNode?.animationTime ?? 0;
        if (m_BossTime != 0)
            boss.pm.Alive()?.PlayInitAnimator();
        else if (act is null || !IsQuick)
            boss.pm.Alive()?.ContinuousAttack();
        if (banner == null)
            AddBossName();
        Move(mCamera.Object, mCamera.Object.Forward * Push / MathF.Max(boss.Object.LocalScale.Z, 0.01f), BossAniTime, EaseIn, EndShow);
    }

    /// <summary>A boss that brings its own camera plays its own entrance before it.</summary>
    private void PlaySpecialAnimation() => Call(boss =>
    {
        if (boss.mBossShowCamera == null || boss.pm is not { ani: { } animator } motion || !motion.HasState(Animator.Hash("Base.Enter")))
        {
            EndShow();
            return;
        }

        PlayArrival(boss.CharData?.attrNode?.modelNode?.modelPath);
        HideHero();
        SetUICameraDepthAndCullingMask();
        boss.OnEnterOver += HearEnd;
        motion.Enter();
        boss.mBossShowCamera.Active = true;
        if (boss.mBossEnterEff != null)
            boss.mBossEnterEff.Active = true;
        StartRoutine(NameAtTheEnd(animator));

        void HearEnd(CharacterState entered)
        {
            entered.OnEnterOver -= HearEnd;
            EndShow();
        }
    });

    private System.Collections.IEnumerator NameAtTheEnd(Animator animator)
    {
        yield return Wait.For(() => animator == null || animator.Current().Is("Enter"));
        if (animator != null && isShowing)
            CallLater(AddBossName, MathF.Max(0, animator.Current().Length - NameSeconds));
    }

    /// <summary>An effect stands for the boss, who comes out of it.</summary>
    private void ShowBoos()
    {
        var model = bossSpawnMonster == null ? null
            : QvDataNodeTable<MonsterAttrNode>.GetSingleton().FindDataByType(bossSpawnMonster.spawnQueue)?.modelNode?.modelPath;
        if (model is null || Resource.CreatPrefabs(model, null, bossobj!.Position, SceneBaseManager.Entrances) is not { } effect
            || effect.GetComponent<Effect_LifeCycle>() is not { } life)
        {
            CallLater(ShowBossSpawn, warningTime);
            CallLater(ShowMonster, warningTime + BeforeOthers);
            return;
        }

        Begin();
        SetUICameraDepthAndCullingMask();
        PlayArrival(model);
        CallLater(AddBossName, MathF.Max(0, life.cycle - NameSeconds));
        life.OnDesEff += () =>
        {
            EndShow();
            ShowBossSpawn();
            CallLater(ShowMonster, BeforeOthers);
        };
    }

    /// <summary>Lets the boss come and stand still for the show.</summary>
    private void Call(Action<CharacterState> show)
    {
        var place = bossSpawnMonster!;
        place.OnCreatMonster += Welcome;
        Begin();
        place.StartSpawn();
        if (mCurBoss == null && place.spawnOver)
            EndShow(); // nobody has come, nobody will

        void Welcome(SceneObject made, CharacterData data)
        {
            place.OnCreatMonster -= Welcome;
            if (!isShowing || made.GetComponent<CharacterState>() is not { } boss)
                return;
            Hold(boss);
            ChangeBossLayer(made);
            show(boss);
        }
    }

    private void Hold(CharacterState boss)
    {
        (mCurBoss, mBossAI) = (boss, boss.GetComponent<Boss_AI>());
        if (mBossAI != null)
            mBossAI.Enabled = false;
    }

    /// <summary>Puts the entrance camera before the boss's face.</summary>
    /// <returns>The way in which it looks.</returns>
    private Vector3 Present(CharacterState boss)
    {
        Hold(boss);
        var (body, row) = (boss.Object, mCurSceneNode);
        mCamera = new SceneObject("mEntranceCamera").AddComponent<Camera>();
        (mCamera.Depth, mCamera.LayerMask) = ((Camera.Main.Alive()?.Depth ?? 0) + 1, 1 << ShowLayer | Layers.Mask("Ground"));
        var distance = row is { camera_Zoffset: not 0 } ? row.camera_Zoffset : UsualDistance;
        mCamera.Object.Position = body.Position + Vector3.UnitY * (row is { camera_Yoffset: not 0 } ? GetMeshSize(body) + row.camera_Yoffset : Math.Max(boss.GetComponent<ModelRenderer>()!.Face.Y - body.Position.Y - BelowFace, Lowest)) + body.Forward * distance;
        var above = boss.GetMobaName() == Cannon ? OverMuzzle : 0;
        mCamera.Object.Position += Vector3.UnitY * above;
        mCamera.Object.Rotation = Maths.LookRotation(-body.Forward * (distance - (row?.camera_Range ?? 0)) - Vector3.UnitY * above, Vector3.UnitY);
        return -body.Forward;
    }

    /// <summary>Half as much as the boss is deep: where its face begins. The rows' heights count from there.</summary>
    private static float GetMeshSize(SceneObject boss) => boss.GetComponentBelow<ModelRenderer>()?.Model is { Plain: var mesh }
        ? (mesh.High.Z - mesh.Low.Z) / 2 * boss.LocalScale.Z : FaceWithoutMesh;

    private void HideHero()
    {
        if (CharacterManager.playerCS.Alive() is not { Invisible: false } hero)
            return;
        hiddenHero = hero;
        GameLibrary.SetCsInvisible(hero, true);
    }

    private static void PlayArrival(string? model) =>
        AudioController.Instance.PlayMusic(0, UnitSound, BossSounds + model, CharacterManager.playerCS, false);

    private void TakeCamerasAway()
    {
        ThirdCamera.instance.Alive()?.SeeAnew();
        if (mCamera != null)
        {
            mCamera.Object.Active = false; // at once: it no longer sees him, only an empty street
            mCamera.Object.Destroy();
        }

        if (mCurBoss != null)
        {
            foreach (var part in (SceneObject?[])[mCurBoss.mBossShowCamera, mCurBoss.mBossEnterEff])
            {
                if (part != null)
                    part.Active = false;
            }
        }

        foreach (var (part, layer) in shown)
        {
            if (part != null)
                part.Layer = layer;
        }

        shown.Clear();
    }

    /// <summary>Moves something from where it is, at the game's speed.</summary>
    private static void Move(SceneObject what, Vector3 by, float seconds, Curve curve, Action then)
    {
        var tween = what.GetOrAddComponent<MoveTween>();
        (tween.From, tween.To, tween.Seconds, tween.Curve) = (what.LocalPosition, what.LocalPosition + by, seconds, curve);
        (tween.FollowsGameTime, tween.Finished) = (true, then);
        tween.Replay();
    }
}
