import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import ts from 'typescript-eslint'

/** Each layer may use those before it, never those after it. */
const layers = ['runtime', 'device', 'store', 'network', 'common', 'composables', 'components', 'pages']

const oneWay = layers.map((layer, index) => ({
  files: [`src/${layer}/**`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: layers.slice(layer === 'pages' ? index : index + 1).map((above) => ({
          group: [`@/${above}`, `@/${above}/**`],
          message: layer === 'pages' ? 'Pages meet through routes.' : `src/${layer} lies below src/${above}.`,
        })),
      },
    ],
  },
}))

export default ts.config(
  { ignores: ['**/dist', 'android', 'ios', 'src/components.d.ts'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    languageOptions: { globals: { ...globals.browser, ...globals.node }, parserOptions: { parser: ts.parser } },
    rules: {
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
    },
  },
  oneWay,
  { files: ['tests/**'], rules: { 'vue/one-component-per-file': 'off' } },
)
