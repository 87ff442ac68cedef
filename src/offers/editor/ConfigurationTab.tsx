/*
 * Lays out a plan's configuration in two columns: the main fields, edited in place, and cards that
 * open the dialog of a section. No state is kept here. Values come from the form state in the
 * props, field edits go back through hCC by field name, and cards pass their key to
 * handleOpenModal.
 */
import { ChevronRight, Combine, Gauge, Gift, Image, ListChecks, Tag } from 'lucide-react';
import { safePictureSource } from '@/core/links/safePictureSource';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { type Choice, OptionField, PeriodField, TextField } from '@/offers/sections/PlanFields';
import type { PlanTabProps } from './PlanEditor';
import styles from './PlanEditor.module.css';

export function ConfigurationTab(props: PlanTabProps) {
  return (
    <div className={dialog.columns}>
      <MainFields {...props} />
      <SectionCards {...props} />
    </div>
  );
}

function MainFields({ formState: form, hCC, tiposOfertas, type }: PlanTabProps) {
  // Binds a field's name and wraps the value like an input event, so the result can serve directly
  // as a change callback.
  const setter = (name: string) => (value: unknown) => hCC({ target: { name, value } });
  const types = tiposOfertas.map(({ id, nombre }): Choice => [id, nombre]);
  const picture = safePictureSource(form.url_imagen);
  // Makes several changes in one go, so hCC has to build each on the one before. The new type is
  // set first, then the reduced benefit, then the texts.
  const changeType = (tipo: string) => {
    // The order cards test these two first: left behind, they would win over the new type's mechanics.
    const { descuento_agresivo, tiers, ...kept } = form.beneficio;
    setter('tipo')(tipo);
    setter('beneficio')(kept);
    // A text that nobody typed is the old strategy's own.
    const chosen = tiposOfertas.find(({ id }) => id === tipo);
    // Both form and type still come from the last render here, so the comparison is with the old
    // type even though the new one has been set. A name equal to the old type's is replaced by the
    // new type's, while one typed by hand stays. If the new type isn't in the list, both texts are
    // left alone.
    for (const name of ['nombre', 'descripcion'] as const) {
      if (type && chosen && form[name] === type[name]) setter(name)(chosen[name]);
    }
  };
  // A stored type that isn't among the known ones is offered as an extra first option, so the
  // field can still show it. Once the plan has an id, its type is locked.
  return (
    <section className={dialog.stack}>
      <h3>Datos Principales</h3>
      <TextField label="Nombre" value={form.nombre} onChange={setter('nombre')} />
      <OptionField
        label="Tipo"
        options={type ? types : [[form.tipo, form.tipo], ...types]}
        disabled={Boolean(form.id)}
        value={form.tipo}
        onChange={changeType}
      />
      <PeriodField
        label="Rango"
        start={form.fecha_inicio}
        end={form.fecha_fin}
        onChangeStart={setter('fecha_inicio')}
        onChangeEnd={setter('fecha_fin')}
      />
      <div className="field">
        <span>Vista Previa Imagen</span>
        <div className={dialog.picture}>
          {picture ? (
            <img src={picture} alt="Imagen de la oferta" />
          ) : (
            <>
              <Image aria-hidden="true" />
              Sin imagen asignada
            </>
          )}
        </div>
      </div>
    </section>
  );
}

function SectionCards({ formState: form, type, handleOpenModal }: PlanTabProps) {
  // Each row holds the key for handleOpenModal, the icon, two texts and a fill state. That state
  // is a length for the lists and a yes or no for the rest. Combinability is turned round: it
  // counts as set when the plan can't be combined with others.
  const sections = [
    [
      'beneficios',
      Gift,
      'Beneficio del Plan',
      type?.nombre ?? 'Configurar mecánica',
      Object.keys(form.beneficio).length > 0,
    ],
    [
      'reglas',
      ListChecks,
      'Reglas de Activación',
      'Segmentos, Canales, Rutas',
      form.regla_activacion.length,
    ],
    [
      'limiteuso',
      Gauge,
      'Límites de Uso',
      'Restricciones por cliente/pedido',
      form.limite_uso.length,
    ],
    [
      'descripcion',
      Image,
      'Descripción & Imagen',
      'Contenido visual para la app',
      Boolean(form.descripcion || form.url_imagen),
    ],
    ['etiqueta', Tag, 'Etiqueta Factura', 'Texto corto para impresión', Boolean(form.etiqueta)],
    [
      'combinacion',
      Combine,
      'Combinabilidad',
      'Compatibilidad con otras ofertas',
      !form.combinable,
    ],
  ] as const;
  // Zero and false show the arrow, anything else a badge. Three usage limits show 3, and a section
  // that is merely filled shows 1, because true converts to 1.
  return (
    <section className={dialog.stack}>
      <h3>Configuracion Avanzada</h3>
      {sections.map(([key, Icon, title, subtitle, count]) => (
        <button
          key={key}
          className={styles.section}
          type="button"
          onClick={() => handleOpenModal(key)}
        >
          <Icon aria-hidden="true" />
          <span>
            <b>{title}</b>
            <small className="muted">{subtitle}</small>
          </span>
          {count ? (
            <span className="badge tag-oferta">{Number(count)}</span>
          ) : (
            <ChevronRight aria-hidden="true" />
          )}
        </button>
      ))}
    </section>
  );
}
