namespace K.Logic;

/// <summary>A signal that can act on several targets at once.</summary>
public interface IMultiTargetSignal
{
    bool IsMultiTargetStart();
    int GetMultiTargetCount();
    int GetMultiTargetSkillId();
    int GetMultiTargetAngle();
}

/// <summary>The moment of an action at which a skill takes effect.</summary>
public class SignalSkill : SignalBase, IMultiTargetSignal
{
    public bool multi_target_check;
    public bool multi_target_start = true;
    public int multi_target_skill_id;
    public int multi_target_count;
    public int multi_target_angle;

    public SignalSkill() => signalType = enumAnimationSignal.Skill;

    public virtual bool IsMultiTargetStart() => multi_target_start;

    public virtual int GetMultiTargetCount() => multi_target_count;

    public virtual int GetMultiTargetSkillId() => multi_target_skill_id;

    public virtual int GetMultiTargetAngle() => multi_target_angle;

    public bool IsMultiTarget() => multi_target_check;
}
